/*
 * Checks that the client, which applies purchases and gifts before the server confirms them,
 * arrives at the amounts the server stores. Begin switches an activity on for both sides and
 * prepares a rich player; each purchase is followed by Settle, so that the answers are in before
 * Compare reads both sides. Differences are collected as text and asserted at the end, so one run
 * reports them all. Two further tests compare which things each side is willing to sell, and what
 * random gifts bring.
 */
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.LocalServer;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shell;
using Duskroll.Shop;

namespace Duskroll.Tests.Accounts;

/// <summary>The client predicts the same prices and rewards as the account server grants, with each activity switched on.</summary>
public sealed class AlikeTests : AccountServerTest
{
    /// <summary>
    /// Amount of each currency at the start, large so that prices seldom decide whether something
    /// can be bought.
    /// </summary>
    private const int Purse = 1_000_000;
    private const string Start = "2020-01-01 00:00:00";
    private const string End = "2099-12-31 00:00:00";

    /// <summary>
    /// Begin runs each action twice, on the server's activities and on the client's, so an action
    /// must give the same result for both.
    /// </summary>
    private static readonly Dictionary<string, Action<Activity>> _activities = new()
    {
        ["nothing"] = static _ => { },
        ["double"] = static activity => activity.doubleActivity = new()
        {
            discount = 150, soft = true, softStartDate = Start, softEndDate = End, hard = true, hardStartDate = Start, hardEndDate = End,
            chest = true, chestStartDate = Start, chestEndDate = End, ammo = true, ammoStartDate = Start, ammoEndDate = End,
            ammoPayerType = "ALL",
        },
        ["double for payers"] = static activity => activity.doubleActivity = new()
        {
            discount = 150, soft = true, softStartDate = Start, softEndDate = End, softPayerType = "PAYER", hard = true,
            hardStartDate = Start, hardEndDate = End, hardPayerType = "NONPAYER",
        },
        ["sales"] = static activity =>
        {
            activity.tankDiscountActivity = new() { discount = 0.85f, startDate = Start, endDate = End };
            activity.customItemDiscountActivity = new() { discount = 0.7f, startDate = Start, endDate = End };
            // Tier 4 is in both lists and gets both discounts, while tiers 1 and 2 get only this
            // one.
            activity.upgradeSoftDiscountActivity = new() { discount = 0.77f, startDate = Start, endDate = End, tiers = [1, 2, 4] };
            activity.upgradeDiscountActivity = new() { discount = 0.33f, startDate = Start, endDate = End, tiers = [4] };
            // A pack is paired with the pack of the same name plus " Sale", and packs without such
            // a copy are left out.
            activity.discountActivity = [.. ((string[])["HardCurrency", "SoftCurrency", "Ammo"])
                .Select(category => new Metagame.DiscountActivityData
            {
                category = category, enable = true, startDate = Start, endDate = End,
                pack = [.. Data.Packs.Where(
                    pack => pack.Category.ToString() == category && Data.Packs.Any(copy => copy.Name == pack.Name + " Sale")).Select(pack =>
                    new Metagame.DiscountActivityPackPair
                    {
                        originPackId = pack.UniqueId, couponPackId = Data.Packs.First(copy => copy.Name == pack.Name + " Sale").UniqueId,
                    })],
            })];
        },
    };

    /// <summary>
    /// Each activity is tried with a player who has paid and with one who has not: four activities
    /// make eight cases.
    /// </summary>
    public static TheoryData<string, bool> Cases
    {
        get
        {
            var cases = new TheoryData<string, bool>();
            foreach (var kind in _activities.Keys)
            {
                cases.Add(kind, false);
                cases.Add(kind, true);
            }
            return cases;
        }
    }

    /// <summary>
    /// Buys the packs one after another on the same account, comparing after each one, so that a
    /// difference is reported next to the pack after which it appeared.
    /// </summary>
    [Theory]
    [MemberData(nameof(Cases))]
    public void APackBringsAndCostsTheSameOnBothSides(string activity, bool hasPaid)
    {
        Begin(activity, hasPaid);
        // Lets packs for real money be bought as well; the loop starts only once the store reports
        // that payments are possible.
        TrialBilling.Open(Host, () => Server);
        FetchAll();
        FramesUntil(() => App.Store.CanMakePayments);
        var (differences, bought, reduced) = (new List<string>(), 0, 0);
        // No season runs now, and sale and coupon packs are only sold in place of others.
        foreach (var pack in App.Packs.Where(
            static pack => pack is not PackDynamicItemData && !pack.Name.StartsWith("Season") && !pack.Name.EndsWith("Sale")
                && !pack.Name.EndsWith("Coupon")))
        {
            // The call may replace item by its sale copy. The currency is therefore asked for
            // afterwards, for the item that is really bought.
            Store.IBuyable item = pack.CreatePackItem();
            if (Store.DiscountActivityCouponfy(ref item))
                reduced++;
            var currency = App.Store.GetSellingCurrency(item);
            // With doubled crates, the client gets the free second crate only after the player has seen the first one opened.
            if ((App.ActivityData.doubleActivity?.chest == true && pack.ClaimablesFactories.Exists(
                static content => content is ChestFactoryData)) || App.Store.CanBuy(item, currency) != Store.OrderError.None)
                continue;
            var purchase = App.Store.Purchase(item, null, currency);
            // Waits without rethrowing, unlike Result, so a refused pack becomes one more
            // difference and the loop goes on.
            FramesUntil(() => purchase.IsFinished);
            Settle();
            Frame();
            if (purchase.IsFaulted)
                differences.Add($"{pack.Name} is refused for {currency}");
            Compare(pack.Name, differences);
            bought++;
            // Restores what a purchase may have changed: paying decides who takes part in some
            // activities, and energy goes back to the 3 set by Begin. The client learns of it
            // through FetchAll.
            Change(player => (player.User.paying, player.User.energy) = (hasPaid, 3));
            FetchAll();
        }
        Assert.True(differences.Count == 0, string.Join("\n", differences));
        // Keeps the test from passing on nothing: more than 20 packs must have been bought, and
        // more than 5 reduced if, and only if, the sales are on.
        Assert.Equal((true, activity == "sales"), (bought > 20, reduced > 5));
    }

    [Theory]
    [MemberData(nameof(Cases))]
    public void TanksUpgradesAndCustomsCostTheSameOnBothSides(string activity, bool hasPaid)
    {
        Begin(activity, hasPaid);
        var differences = new List<string>();
        foreach (var name in (string[])["Gnat", "Rampart", "Wildfire"])
            Buy(App.UserProfileData.Duroz.First(tank => tank.Name == name).CreateItem(), name);
        foreach (var custom in (TankCustomsData[])[GameData.Current.Patterns[0], GameData.Current.Decals[0]])
            Buy((Store.IBuyable)custom.CreateItem(), custom.Name);
        // Upgrades need a tank in the inventory, so they follow the purchases. ToList takes a
        // copy, because buying changes the profile during the loop.
        foreach (var tank in Profile.Inventory.OfType<TankData.Item>().Where(static tank => tank.Name is "Gnat" or "Rampart").ToList())
        {
            // Bought in ascending order, level 1 before level 2.
            for (var level = 1; level <= 2; level++)
                Buy(tank.GetBuyablePartUpgrade(tank.Parts.Muzzle[level].UniqueId)!, $"{tank.Name} {level}");
        }
        Assert.True(differences.Count == 0, string.Join("\n", differences));

        void Buy(Store.IBuyable thing, string name)
        {
            // Result rethrows a failed purchase, so here a refusal ends the test at once.
            var order = Result(App.Store.Purchase(thing));
            // Half of the delivery time passes, the rest is skipped for gold.
            if (order.DeliverTime > App.ServerTime)
            {
                // With two hours of delivery, one passes and the other is paid for. This also
                // compares the gold price of the remaining time.
                Time.Offset += (order.DeliverTime!.Value - App.ServerTime) / 2;
                Frame();
                FramesUntil(() => App.Store.ClaimOrder(order, skipConfirmation: true).IsFinished);
            }
            Settle();
            Frame();
            Compare(name, differences);
        }
    }

    /// <summary>The server refuses what the game doesn't offer, and nothing else.</summary>
    [Theory]
    [InlineData("Recruit", true, Purse)]
    [InlineData("Colonel", false, Purse)]
    [InlineData("Marshal of the Dusk", true, Purse)]
    [InlineData("Marshal of the Dusk", false, 100)]
    public void TanksAndCustomsAreSoldToTheSamePlayersOnBothSides(string rank, bool isVip, int money)
    {
        SignIn();
        Change(player =>
        {
            // The rank is reached through its score, and the same amount is set for all three
            // currencies; with 100, many things are refused for their price.
            player.AddScore(Data.Ranks.First(reached => reached.Name == rank).ScoreNeeded);
            (player.User.softCurrency, player.User.hardCurrency, player.User.militaryToken) = (money, money, money);
            player.User.vipEndingDate = isVip ? player.Now.AddDays(1) : null;
        });
        Fetch();
        foreach (var tank in GameData.Current.Tanks)
            Compare("tank", tank.UniqueId, tank.CreateItem());
        foreach (var pattern in GameData.Current.Patterns)
            Compare("pattern", pattern.UniqueId, pattern.CreatePatternItem());
        foreach (var decal in GameData.Current.Decals)
            Compare("decal", decal.UniqueId, decal.CreateDecalItem());

        void Compare(string type, UniqueId id, Store.IBuyable thing)
        {
            var currency = Store.GetCurrencyString(App.Store.GetBestCurrencyForBuyable(thing));
            // An exception drops the purchase.
            var answer = Assert.ThrowsAny<Exception>(() => Use(Profile.Id, player =>
            {
                // If Buy accepts, the next line throws the cancellation; if it refuses, its own
                // exception arrives instead. The type of the exception thus tells whether the
                // server would have sold the thing.
                player.Buy(type, id, currency, 1);
                throw new OperationCanceledException();
            }));
            var isOffered = App.Store.CanBuy(thing) == Store.OrderError.None;
            // Fails in both directions: when the server refuses something on offer, and when it
            // sells something that the client doesn't offer.
            Assert.True(
                isOffered == answer is OperationCanceledException,
                $"{Store.NameOf(thing)}, offered: {isOffered}, server: {answer.Message}");
        }
    }

    /// <summary>Gifts with all kinds of rewards. The contents of crates are left out: only the server knows them.</summary>
    [Fact]
    public void GiftsBringTheSameOnBothSides()
    {
        Host.Put<IProfileServer>(new ProfileServer());
        SignIn();
        Change(static player => player.User.lastVipLoginDate = player.Now);
        Fetch();
        // The fixed seed repeats the same gifts in each run, so a failure can be reproduced.
        var random = new Random(1);
        // The gifts pile up on one account, so later ones can bring things that the player already
        // owns.
        for (var i = 0; i < 60; i++)
        {
            var tank = Any(Data.Tanks);
            var gift = new Email.Annex
            {
                softCurrency = Some(500), hardCurrency = Some(20), energy = Some(4), techTreePoints = Some(30),
                localTechTreePoints = Some(30), score = Some(4000), luckyTicket = Some(2), militaryToken = Some(9), vipDays = Some(3),
                duroz = [.. Maybe(tank)], tankParts = new() { [tank] = new() { muzzle = Some(3), engine = Some(9) } },
                patterns = [.. Maybe(Any(Data.Patterns))], decals = [.. Maybe(Any(Data.Decals))],
                unlimitedEnergies = [.. Maybe(Any(Data.UnlimitedEnergyPacks))],
                powerUpCards = Maybe(Any(Data.Cards)).ToDictionary(static id => id, Pile), ammos = [.. Maybe(Any(Data.Ammo)).Select(Pile)],
                // Without a season its coins are removed.
                tokens =
                    [.. Maybe(Any([.. Data.Tokens.OfType<TankTokenData>()])).Select(id => new TokenReward { id = id, amount = Some(9) })],
            };
            // The server grants the gift to the account while the client applies the same gift to
            // its own profile, and neither copies from the other.
            var kept = Change(player => player.Grant(gift));
            Profile.ApplyAnnexReward(gift);
            AssertBothSidesAgree();
            Assert.Equal(kept.rankId, Profile.Rank.UniqueId);
            // Both sides add the VIP days to their own current time, so a few seconds of
            // difference are allowed.
            Assert.Equal(kept.vipEndingDate ?? default, Profile.VipEndingDate, TimeSpan.FromSeconds(10));
        }

        // The first factor is 0 half of the time, so many rewards are missing from a gift: Some(3)
        // gives 0 in five of eight cases, otherwise 1 to 3.
        int Some(int most) => random.Next(2) * random.Next(most + 1);

        UniqueId Any<T>(IReadOnlyList<T> things)
            where T : IUniquelyIdentified =>
            things[random.Next(things.Count)].UniqueId;

        Email.EmailPowerUpAndAmmo Pile(UniqueId id) => new() { id = id, amount = Some(90) };

        // Gives the thing in one of three cases, otherwise nothing.
        IEnumerable<UniqueId> Maybe(UniqueId thing) => random.Next(3) == 0 ? [thing] : [];
    }

    private void Begin(string activity, bool hasPaid)
    {
        // The server's activities are set before the sign-in, so the account is created with them
        // in force; the client's own copy follows below.
        var told = Server.Configuration.Activities;
        _activities[activity](told);
        SignIn();
        Change(player =>
        {
            player.User.paying = hasPaid;
            // The highest rank, so that no purchase fails for want of rank.
            player.AddScore(Data.Ranks[^1].ScoreNeeded);
            (player.User.softCurrency, player.User.hardCurrency, player.User.militaryToken, player.User.energy) = (Purse, Purse, Purse, 3);
            player.Account.HasVipGift = true;
            player.Account.CameBack = player.Now;
            // The daily login bonus would change the VIP points.
            player.User.lastVipLoginDate = player.Now;
        });
        _activities[activity](App.ActivityData);
        FetchAll();
    }

    /// <summary>
    /// Fetch replaces the whole profile, so the activity logs are asked for again after it.
    /// </summary>
    private void FetchAll()
    {
        Fetch();
        Result(Client.GetActivityLogs());
    }

    /// <summary>Adds a line for each amount in which the client's profile differs from the account.</summary>
    private void Compare(string what, List<string> differences)
    {
        // Kept reads the account on the server itself, so the client's prediction can't influence
        // this side.
        var kept = Kept();
        Same("silver", Profile.SoftCurrency, kept.softCurrency);
        Same("gold", Profile.HardCurrency, kept.hardCurrency);
        Same("military tokens", Profile.MilitaryToken, kept.militaryToken);
        Same("tech points", Profile.TechPoints, kept.techTreePoints);
        Same("VIP points", Profile.VipPoints, kept.vipPoints);
        Same("energy", Profile.Energy, kept.energy);
        // Only totals are compared, not the single kinds, and a collection that the account lacks
        // counts as 0.
        Same("shells", Profile.Inventory.OfType<AmmoData.Item>().Sum(Profile.Inventory.GetAmount), kept.ammoCollection?.Values.Sum() ?? 0);
        Same(
            "cards",
            Profile.Inventory.OfType<PowerUpCardData.Item>().Sum(Profile.Inventory.GetAmount),
            kept.cardCollection?.Values.Sum() ?? 0);
        Same(
            "tokens", Profile.Inventory.OfType<TokenData.Item>().Sum(Profile.Inventory.GetAmount), kept.tokenCollection?.Values.Sum() ?? 0);

        void Same(string kind, int shown, int held)
        {
            if (shown != held)
                differences.Add($"{what}: {shown} {kind} in the game, {held} in the account");
        }
    }
}
