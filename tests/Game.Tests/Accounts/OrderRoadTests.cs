/*
 * Buys goods through the game's store and compares three things: the price shown, the client's
 * profile and the account that the server keeps. The constructor and StartAgain bring the account
 * to a state in which each kind of goods can be bought once more. Make turns a kind into something
 * to buy, and Count measures how much of it an account has. The tests then disturb the purchase
 * with cut connections, held answers, clock changes, gifts, offers and outside payments, and
 * mostly end by checking that the client didn't have to resync.
 */
using Duskroll.Data;
using Duskroll.Engine.Storage;
using Duskroll.Events;
using Duskroll.LocalServer;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop;

namespace Duskroll.Tests.Accounts;

/// <summary>Purchases, from the call behind the button to the stored account.</summary>
public sealed class OrderRoadTests : AccountServerTest
{
    /// <summary>
    /// StartAgain gives this amount of both currencies, so a test can tell what was paid without
    /// knowing in which one.
    /// </summary>
    private const int Purse = 100_000;

    /// <summary>
    /// The VIP gift is marked as received so that buying VIP time brings no extra cards;
    /// ANewVipGetsHisGift takes the mark away. StartAgain must come last because it looks up the
    /// Rampart that is added here and fails without it.
    /// </summary>
    public OrderRoadTests()
    {
        SignIn();
        Change(player =>
        {
            player.AddScore(Data.Ranks[^1].ScoreNeeded);
            player.AddTank(Rampart.UniqueId);
            player.Account.HasVipGift = true;
        });
        StartAgain();
    }

    private static TankData Rampart => Named(Data.Tanks, "Rampart");

    /// <summary>
    /// Make and Count take any name they don't know for "pack", so a new kind needs its own case in
    /// both.
    /// </summary>
    public static TheoryData<string> Goods => new("tank", "upgrade", "pack", "vip");

    /// <summary>The client shows the price that the server charged, and both sides have the goods.</summary>
    [Theory]
    [MemberData(nameof(Goods))]
    public void WhatIsBoughtIsThereAndPaidOnce(string kind)
    {
        var goods = Make(kind);
        var price = App.Store.GetPrice(goods).Value;
        var isSoft = App.Store.GetBestCurrencyForBuyable(goods) == Store.Currency.Soft;
        var before = Count(kind, Kept());
        var order = Result(App.Store.Purchase(goods));
        // DeliverTime is null for goods without a delivery, and a comparison with null is false,
        // so these skip the block. For the others the count must stay as it was until the time has
        // passed and the order is claimed.
        if (order.DeliverTime > App.ServerTime)
        {
            Assert.Equal(before, Count(kind, Kept()));
            Time.Offset += order.DeliverTime!.Value - App.ServerTime;
            FramesUntil(() => order.State == Store.OrderState.Delivered);
            // The condition itself makes the claim, so it is repeated with each check until one is
            // finished on return.
            FramesUntil(() => App.Store.ClaimOrder(order).IsFinished);
        }
        Settle();
        // The answer may have come at once; the store removes the order in the next frame.
        Frame();
        var kept = Kept();
        Assert.Equal((before + 1, Purse - price), (Count(kind, kept), isSoft ? kept.softCurrency : kept.hardCurrency));
        Assert.Equal((kept.softCurrency, kept.hardCurrency), (Profile.SoftCurrency, Profile.HardCurrency));
        Assert.Equal((0, 0), (Resyncs, Profile.Orders.Count));
    }

    /// <summary>Wherever the connection breaks during a purchase: after reconnecting the goods are there and were paid for once, or nothing
    /// was paid. Goods that were shown as bought are there.</summary>
    [Theory]
    [MemberData(nameof(Goods))]
    public void ACutLineLosesNothing(string kind)
    {
        var bought = new List<int>();
        foreach (var state in Enum.GetValues<Store.OrderState>())
        {
            foreach (var delay in (int[])[0, 1, 3])
                bought.Add(CutAndCount(kind, state, delay));
        }
        // Both results must occur. Only zeros would mean that no purchase ever got through, and
        // only ones that no cut came early enough to prevent one.
        Assert.Equal([0, 1], bought.Distinct().Order());
    }

    /// <summary>A player can skip the delivery time before the server's answer, which contains the order's id.</summary>
    [Fact]
    public void AClaimWaitsForTheNumberOfItsOrder()
    {
        var before = Count("upgrade", Kept());
        // Buy returns the order without waiting for the server, which leaves room to hold the
        // answer before the claim.
        var order = App.Store.Buy(Make("upgrade"), null);
        var answer = HoldAnswers();
        App.Store.UpdateOrder(order);
        var claim = App.Store.ClaimOrder(order, skipConfirmation: true);
        // The client already treats the order as claimed although its id is still empty. The claim
        // can only be completed after the held answer is released below.
        Assert.Equal((Store.OrderState.Claimed, default(UniqueId)), (order.State, order.UniqueId));
        answer.Set();
        FramesUntil(() => claim.IsFinished && order.UniqueId != default);
        Settle();
        var kept = Kept();
        Assert.Equal(
            (before + 1, Profile.HardCurrency, 0, 0), (Count("upgrade", kept), kept.hardCurrency, kept.pendingOrders!.Count, Resyncs));
    }

    /// <summary>The client counts the delivery time from the purchase, the server from the request's arrival. On a slow connection both
    /// must still charge the same gold.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(199)]
    public void ALateQuestionCostsNoGold(int secondsLeft)
    {
        // Holding the answer for 500 frames lets the client's and the server's start of the
        // delivery drift apart, as a slow connection would.
        var answer = HoldAnswers();
        var order = App.Store.Buy(Make("upgrade"), null);
        Frames(500);
        answer.Set();
        FramesUntil(() => order.UniqueId != default);
        // Moves the clock so that exactly the given number of seconds remains on the client's
        // side. With 0 the claim must be free, with 199 it must cost something, which the first
        // pair of the assertion checks.
        Time.Offset += Store.GetOrderRemainingTime(order) - TimeSpan.FromSeconds(secondsLeft);
        var price = Store.GetOrderClaimCost(order, checkDiscount: false);
        FramesUntil(() => App.Store.ClaimOrder(order, skipConfirmation: true).IsFinished);
        Settle();
        Assert.Equal(
            (secondsLeft > 0, Purse - price, Profile.HardCurrency, 0), (price > 0, Kept().hardCurrency, Kept().hardCurrency, Resyncs));
    }

    /// <summary>The account already has a gift's gold, which the game doesn't show yet.</summary>
    [Theory]
    [InlineData(0.9)]
    [InlineData(1)]
    public void AGiftOnItsWayIsNotTakenForASpeedUp(double partOfTime)
    {
        const int Gift = 50;
        var (tank, letter) = (Named(Data.Tanks, "Massif"), UniqueId.Generate());
        // Part levels count from 1, so Count is the index of the last one. The tank gets the level
        // before it and has a single muzzle upgrade left to buy.
        var last = tank.Parts.Muzzle.Count;
        Change(player =>
        {
            player.AddTank(tank.UniqueId, new() { muzzle = last - 1 });
            player.Letters.Add(new()
            {
                emailId = letter, startTime = player.Now, status = Email.EMAIL_AVAILABLE_REWARD, annex = new() { hardCurrency = Gift },
            });
        });
        Fetch();
        var order = Result(App.Store.Purchase(
            Named(Profile.Inventory.OfType<TankData.Item>(), tank.Name).GetBuyablePartUpgrade(tank.Parts.Muzzle[last].UniqueId)!));
        // With 0.9 a tenth of the delivery time is left when the claim is made, with 1 nothing is
        // left.
        Time.Offset += Store.GetOrderRemainingTime(order) * partOfTime;
        var price = Store.GetOrderClaimCost(order, checkDiscount: false);
        // The result is not awaited, so the claim follows while the gift's answer may still be on
        // its way. The final sum must contain both: the purse plus 50, less the price that was
        // shown.
        _ = Client.ReceiveEmailReward(letter);
        FramesUntil(() => App.Store.ClaimOrder(order, skipConfirmation: true).IsFinished);
        Settle();
        Assert.Equal((Purse + Gift - price, 0), (Kept().hardCurrency, Resyncs));
    }

    /// <summary>A payment is granted once, however often it is reported and by whom. A cancelled or failed one grants nothing.</summary>
    [Fact]
    public void RealMoneyIsToldByWhoHasSeenIt()
    {
        var billing = TrialBilling.Open(Host, () => Server);
        Fetch();
        var store = App.Store;
        FramesUntil(() => store.CanMakePayments);
        var gold = Named(App.Packs, "Gold 2").CreatePackItem();
        Assert.Equal("$4.99", store.GetPrice(gold.StoreInfo.IapId));
        // The outcomes are used up in order by the next two purchases. The cancelled one must end
        // as Canceled and the failed one as CurrencyNotAvailable; the later purchases find the
        // queue empty and succeed.
        billing.Outcomes.Enqueue("USER_CANCELED");
        billing.Outcomes.Enqueue("FAILED");
        foreach (var error in (Store.OrderError[])[Store.OrderError.Canceled, Store.OrderError.CurrencyNotAvailable])
        {
            var refused = store.Purchase(gold);
            FramesUntil(() => refused.IsFinished);
            Assert.Equal(error, Assert.IsType<Store.OrderException>(refused.Exception).Error);
        }
        Assert.Equal(Purse, Kept().hardCurrency);
        Result(store.Purchase(gold));
        Result(store.Purchase(gold));
        Settle();
        // The first purchase grants twice the gold.
        Assert.Equal((Purse + (3 * 280), Purse + (3 * 280), true, 0), (Kept().hardCurrency, Profile.HardCurrency, Profile.Paying, Resyncs));
        Assert.Equal(Kept().lastPayTime, Profile.LastPayTime, TimeSpan.FromMinutes(1));
    }

    /// <summary>
    /// The account has no VIP time at first, because a remainder would be added to the
    /// subscription. A tenth of a day is allowed either way, so a week may measure 6.9 to 7.1 days.
    /// </summary>
    [Theory]
    [InlineData("Premium Week", 7)]
    [InlineData("Premium Season", 90)]
    public void ASubscriptionLastsAsLongAsItSays(string name, int days)
    {
        TrialBilling.Open(Host, () => Server);
        Fetch();
        FramesUntil(() => App.Store.CanMakePayments);
        Change(static player => player.User.vipEndingDate = null);
        Result(App.Store.Purchase(Named(App.Packs, name).CreatePackItem()));
        Assert.InRange((Kept().vipEndingDate!.Value - Server.Now).TotalDays, days - 0.1, days + 0.1);
    }

    /// <summary>Payments made on another device are granted, once, when the purchases are restored.</summary>
    [Fact]
    public void WhatWasPaidElsewhereComesWithARestore()
    {
        TrialBilling.Open(Host, () => Server);
        var keeper = new Keeper();
        // Replaces the connection keeper by one that only counts the requests to resync. Nothing
        // is reloaded by itself then, and the test fetches the profile after each restore.
        Host.Put<IConnectionKeeper>(keeper);
        Fetch();
        FramesUntil(() => App.Store.CanMakePayments);
        Frames(2);
        Change(static player => player.BuyForMoney(Named(Data.Packs, "Gold 2").BaseStoreInfo.IapId!.ToString(), "elsewhere"));
        for (var restores = 1; restores <= 2; restores++)
        {
            Assert.True(Result(App.RestorePurchases()));
            FramesUntil(() => keeper.Asked == restores);
            Fetch();
            // The first payment for this pack counts double, 2 * 280 = 560. The second restore
            // must leave that sum unchanged while the stored nonce still rises to 2.
            Assert.Equal((Purse + 560, restores), (Profile.HardCurrency, Host.Get<Preferences>().GetInt("RestoreNonce")));
        }
    }

    /// <summary>
    /// The expected 204 is written out rather than asked from the store, so a wrong price that both
    /// sides agree on would be noticed too.
    /// </summary>
    [Fact]
    public void ASaleIsChargedAsItIsShown()
    {
        StartSale();
        Result(App.Store.Purchase(Make("tank")));
        Assert.Equal((Purse - 204, Purse - 204, 0), (Kept().softCurrency, Profile.SoftCurrency, Resyncs));
    }

    /// <summary>A personal offer comes before a sale on both sides, and only applies to the goods that it names.</summary>
    [Theory]
    [InlineData("tank", "tank", true)]
    [InlineData("upgrade", "upgrade", false)]
    [InlineData("upgrade", "upgrade", false, true)]
    [InlineData("pack", "pack", false, true)]
    [InlineData("pack", "tank", false)]
    public void AnOfferIsChargedAsItIsShown(string kind, string reduced, bool hasSale, bool isForOne = false)
    {
        // With an id the offer names a single item, without one it covers all goods of its type.
        var id = isForOne ? $"{((IUniquelyIdentified)Make(kind)).UniqueId}" : null;
        var full = App.Store.GetPrice(Make(kind)).Value;
        // The first offer ended yesterday and must be ignored. Of the two that are running, the
        // earlier in the list decides alone: in the last row it names tanks, and the pack keeps
        // its full price although the offer after it names packs.
        Change(player => player.User.discountOffers =
        [
            Offer(-2, -1, 0.9f, kind),
            Offer(-1, 1, 0.25f, reduced),
            Offer(-1, 1, 0.5f, kind),
        ]);
        Fetch();
        if (hasSale)
            StartSale();
        var goods = Make(kind);
        var price = App.Store.GetPrice(goods).Value;
        Assert.Equal(kind == reduced, price < full);
        var isSoft = App.Store.GetBestCurrencyForBuyable(goods) == Store.Currency.Soft;
        var order = App.Store.Buy(goods, null);
        // Waits for the answer to the purchase and not for the delivery, since only the charge
        // matters here and an upgrade would still be under way.
        FramesUntil(() => order.Answer is { IsFinished: true });
        Settle();
        var kept = Kept();
        Assert.Equal((Purse - price, 0), (isSoft ? kept.softCurrency : kept.hardCurrency, Resyncs));

        DiscountOffer Offer(int start, int end, float value, string type) => new()
        {
            id = UniqueId.Generate(), startDate = Server.Now.AddDays(start), endDate = Server.Now.AddDays(end),
            discounts = [new() { value = value, filter = new() { type = type, itemId = id } }],
        };
    }

    /// <summary>The days of a subscription are added to the remaining VIP time, at once and on both sides.</summary>
    [Theory]
    [InlineData(0, 30)]
    [InlineData(10, 40)]
    [InlineData(50, 80)]
    public void ASubscriptionComesToTheDaysThatAreLeft(int daysLeft, int daysAfter)
    {
        TrialBilling.Open(Host, () => Server);
        if (daysLeft > 0)
            Change(player => player.AddVipTime(TimeSpan.FromDays(daysLeft)));
        Fetch();
        FramesUntil(() => App.Store.CanMakePayments);
        Result(App.Store.Purchase(Named(App.Packs, "Premium Month").CreatePackItem()));
        var tolerance = TimeSpan.FromMinutes(1);
        // The profile is checked right after the purchase, without a fetch, so the client must
        // have added the days itself. With 10 days left, a month of 30 makes 40.
        Assert.Equal(Server.Now.AddDays(daysAfter), Profile.VipEndingDate, tolerance);
        Assert.Equal(Kept().vipEndingDate!.Value, Profile.VipEndingDate, tolerance);
    }

    /// <summary>The gift for new VIPs is granted once, even when the connection breaks before the answer.</summary>
    [Fact]
    public void ANewVipGetsHisGift()
    {
        Change(player => player.Account.HasVipGift = false);
        int Cards() => Kept().cardCollection!.Values.Sum();
        var before = Cards();
        Result(App.Store.Purchase(Named(App.Packs, "1 Day of VIP").CreateItem()));
        // Cuts the connection as soon as the purchase is finished, so the gift's answer may be
        // lost. Signing in with the same id must neither lose the 10 cards nor grant them again.
        Client.Disconnect();
        SignIn(Profile.Id);
        Frames(2);
        Settle();
        Fetch();
        Settle();
        Assert.Equal(before + 10, Cards());
        Assert.Equal(10, Profile.Inventory.OfType<PowerUpCardData.Item>().Sum(Profile.Inventory.GetAmount));
    }

    /// <summary>
    /// Client and server get the same sale object, so a difference in price can only come from how
    /// each side applies it. The dates are far enough apart to hold whatever the test clock says.
    /// </summary>
    private void StartSale()
    {
        var sale = new Metagame.ItemDiscountActivity
        {
            startDate = "2000-01-01 00:00:00", endDate = "2999-01-01 00:00:00", discount = 0.85f,
        };
        App.ActivityData.tankDiscountActivity = Server.Configuration.Activities.tankDiscountActivity = sale;
        Profile.ActivityLogs = new() { activityLogs = [] };
    }

    /// <summary>Returns how many of the goods the player received.</summary>
    private int CutAndCount(string kind, Store.OrderState state, int delay)
    {
        var before = Count(kind, Kept());
        var (goods, isReached) = (Make(kind), false);
        var price = App.Store.GetPrice(goods).Value;
        Store.Order? order = null;
        Profile.Orders.Added += added =>
        {
            order = added;
            // An order may already be in the wanted state when it is added, so that is checked
            // before listening for changes.
            isReached = state == order.State;
            added.OnStateChanged(changed => isReached |= changed.State == state);
        };
        var purchase = App.Store.Purchase(goods);
        // Some goods never pass through the wanted state, so a finished purchase ends the wait as
        // well.
        FramesUntil(() => isReached || purchase.IsFinished);
        if (!isReached && order is { State: Store.OrderState.PendingDelivery })
        {
            Time.Offset += order.DeliverTime!.Value - App.ServerTime;
            FramesUntil(() => isReached || order.State == Store.OrderState.Delivered);
            // The claim isn't awaited, so that the cut can fall into it.
            if (!isReached)
                App.Store.ClaimOrder(order);
        }
        Frames(delay);
        // Must be read before the cut: once the game has shown success, a result of no goods and
        // no payment is no longer allowed.
        var isShown = purchase is { IsFinished: true, IsFaulted: false };
        Client.Disconnect();
        SignIn(Profile.Id);

        Assert.True(order!.IsFinished || Profile.Orders.Count == 1, $"{kind} hangs after {state}");
        // Works on a copy because claiming can remove orders from the list. The remaining time is
        // waited out first, so the claim adds no cost and the sum paid can still be compared with
        // the price.
        foreach (var open in Profile.Orders.ToList())
        {
            Time.Offset += Store.GetOrderRemainingTime(open);
            FramesUntil(() => open.State == Store.OrderState.Delivered);
            Assert.False(App.Store.ClaimOrder(open).IsFaulted);
        }
        Settle();
        var kept = Kept();
        // Adding up both currencies shows the payment whichever one was used. If 204 silver was
        // paid, 200,000 - 99,796 - 100,000 leaves 204.
        var (got, paid) = (Count(kind, kept) - before, 2 * Purse - kept.softCurrency - kept.hardCurrency);
        Assert.True(
            (got, paid) == (1, price) || ((got, paid) == (0, 0) && !isShown),
            $"{kind} cut at {state} + {delay}: {got} for {paid}, {order}");
        Assert.Equal((kept.softCurrency, kept.hardCurrency, true), (Profile.SoftCurrency, Profile.HardCurrency, order.IsFinished));
        // The same account serves for the next cut, which needs the goods gone and the purse full
        // again.
        StartAgain();
        return got;
    }

    /// <summary>
    /// Takes back whatever the kinds in Goods can bring. The Rampart's muzzle is set one level
    /// below the last, so that Make finds exactly one upgrade to buy. The fetch at the end brings
    /// the client's profile to the same state.
    /// </summary>
    private void StartAgain()
    {
        Change(player =>
        {
            player.Tanks.RemoveAll(tank => tank.tankId == Named(Data.Tanks, "Gnat").UniqueId);
            player.Tanks.Find(tank => tank.tankId == Rampart.UniqueId)!.partsLevels!.muzzle = Rampart.Parts.Muzzle.Count - 1;
            player.Ammo.Clear();
            (player.User.vipEndingDate, player.User.vipPoints) = (null, 0);
            (player.User.softCurrency, player.User.hardCurrency) = (Purse, Purse);
        });
        Fetch();
    }

    /// <summary>
    /// Each kind is scaled so that one purchase raises the result by 1. Fire shells are divided by
    /// 10, the content of a pack, and VIP time counts as 1 when more than half a day is left; a
    /// missing end date gives 0.
    /// </summary>
    private int Count(string kind, UserProfile user) => kind switch
    {
        "tank" => user.duroz!.Count,
        "upgrade" => user.duroz!.Find(tank => tank.tankId == Rampart.UniqueId)!.partsLevels!.muzzle,
        "vip" => (user.vipEndingDate - Server.Now)?.TotalDays > 0.5 ? 1 : 0,
        _ => user.ammoCollection!.GetValueOrDefault(Named(Data.Ammo, "Fire").UniqueId) / 10,
    };

    /// <summary>
    /// The upgrade is built from the tank in the client's inventory, so the profile must be up to
    /// date and the muzzle not yet at its last level.
    /// </summary>
    private static Store.IBuyable Make(string kind) => kind switch
    {
        "tank" => Named(App.UserProfileData.Duroz, "Gnat").CreateItem(),
        "upgrade" => Named(Profile.Inventory.OfType<TankData.Item>(), "Rampart")
            .GetBuyablePartUpgrade(Rampart.Parts.Muzzle[Rampart.Parts.Muzzle.Count].UniqueId)!,
        "vip" => Named(App.Packs, "1 Day of VIP").CreateItem(),
        _ => Named(App.Packs, "Fire Shells").CreateItem(),
    };

    /// <summary>
    /// Throws when no record has the name, so a renamed item fails the test at once.
    /// </summary>
    private static T Named<T>(IEnumerable<T> records, string name)
        where T : INamed =>
        records.First(record => record.Name == name);

    private sealed class Keeper : IConnectionKeeper
    {
        public int Asked { get; private set; }

        public bool IsConnected => true;

        public bool IsKicked => false;

        public void Resync() => Asked++;
    }
}
