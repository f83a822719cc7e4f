using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.LocalServer;
using Duskroll.LocalServer.Accounts;
using Duskroll.Offers;
using Duskroll.Players;
using Duskroll.Server.Configuration;
using Duskroll.Shop;
using Duskroll.Tests.Accounts;
using Duskroll.Tracking;

namespace Duskroll.Tests.Offers;

/// <summary>Packs that are offered under certain conditions, against the real account server and a simulated payment service.</summary>
public sealed class ConditionPackTests : AccountServerTest
{
    public static TheoryData<ConditionType> Types => new(Enum.GetValues<ConditionType>());

    /// <summary>For each condition there is a player who fits it. The pack can be bought in the client and on the server, and isn't offered
    /// again at once.</summary>
    [Theory]
    [MemberData(nameof(Types))]
    public void EachTypeFitsSomebody(ConditionType type)
    {
        SignIn();
        Change(Veteran.Become);
        Change(player => Suit(player, type));
        TrialBilling.Open(Host, () => Server);
        Fetch();
        FramesUntil(() => App.Store.CanMakePayments);
        App.ActivityData.noEoughtResourceRankConfig = Server.Configuration.Activities.noEoughtResourceRankConfig;
        Suit(Profile, type);

        var pack = App.ConditionPackController.GetActivePack(type);
        Assert.Equal(type, pack?.ConditionType);
        var end = ConditionPackController.Show(pack!);
        Assert.InRange(end - App.ServerTime, TimeSpan.FromHours(1), TimeSpan.FromDays(7));
        // The offer stays even if the condition no longer holds.
        Profile.SoftCurrency += 100_000;
        Assert.Equal(pack, App.ConditionPackController.GetActivePack(type));
        Profile.SoftCurrency -= 100_000;

        var item = pack!.CreatePackItem();
        for (var left = pack.CycleLimit; left > 0; left--)
        {
            Assert.Equal(Store.OrderError.None, App.Store.CanBuy(item, App.Store.GetSellingCurrency(item)));
            Result(App.Store.Purchase(item, "Offer", App.Store.GetSellingCurrency(item)));
            Settle();
            Frames(3);
            Assert.Equal(pack.CycleLimit - left + 1, Profile.GetPackCycleCount(item));
        }
        Assert.Equal(0, Resyncs);
        // Crates that were bought with real money are opened by the server, and arrive with the next profile.
        if (pack.ClaimablesFactories.Exists(static content => content is ChestFactoryData))
            Fetch();
        Assert.Equal((Kept().softCurrency, Kept().hardCurrency), (Profile.SoftCurrency, Profile.HardCurrency));
        pack.SetExpired();
        Time.Offset += TimeSpan.FromSeconds(2);
        Assert.NotEqual(pack, App.ConditionPackController.GetActivePack(type));
    }

    /// <summary>No pack is offered before the third battle, for real money where payments aren't available, or with contents that the
    /// player owns.</summary>
    [Fact]
    public void NobodyIsOfferedWhatHeCantHave()
    {
        SignIn();
        Change(Veteran.Become);
        Change(static player => player.User.totalBattles = 2);
        Fetch();
        Assert.All(Enum.GetValues<ConditionType>(), static type => Assert.Null(App.ConditionPackController.GetActivePack(type)));
        Change(static player => player.User.totalBattles = 503);
        Change(ForgetOutfit);
        Fetch();
        var offered = Enum.GetValues<ConditionType>().Select(static type => App.ConditionPackController.GetActivePack(type))
            .OfType<PackItemData>().ToList();
        Assert.NotEmpty(offered);
        Assert.All(offered, static pack => Assert.Equal(Store.Currency.Hard, App.Store.GetSellingCurrency(pack.CreatePackItem())));
        // These two are sold in the store's tabs anyway.
        Assert.DoesNotContain(offered, static pack => pack.ConditionType is ConditionType.Coins or ConditionType.Level);
        Assert.Contains(offered, static pack => pack.Name == "Whirl in Ember");
        Change(static player => player.AddTank(Data.Tanks.First(static tank => tank.Name == "Whirl").UniqueId));
        Fetch();
        Assert.Null(App.ConditionPackController.GetActivePack(ConditionType.TankPromotion));
    }

    /// <summary>Each return has its gift for a day, whether the player stays for weeks in between or only for half a day, and also when the
    /// pack's purchase cycle ends on that day.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(20)]
    public void WhoComesBackTwiceIsWelcomedTwice(int daysPlayed)
    {
        SignIn();
        Change(Veteran.Become);
        var pack = App.Packs.First(static pack => pack.ConditionType == ConditionType.Comeback);
        var absence = TimeSpan.FromDays(15);
        Change(player => player.User.packsStates![pack.UniqueId] =
            new() { cycleStartDate = player.Now + absence - pack.CycleDuration + TimeSpan.FromHours(12) });
        Assert.Null(FindAfter(TimeSpan.Zero));
        for (var times = 0; times < 2; times++)
        {
            Assert.Equal(pack, FindAfter(absence));
            Assert.Equal(App.ServerTime + pack.ExpirationTime, ConditionPackController.Show(pack), TimeSpan.FromMinutes(1));
            Assert.Equal(pack, FindAfter(TimeSpan.FromHours(13)));
            for (var day = 0; day < daysPlayed; day++)
                Assert.Null(FindAfter(TimeSpan.FromHours(25)));
        }

        PackItemData? FindAfter(TimeSpan pause)
        {
            Time.Offset += pause;
            Fetch();
            return App.ConditionPackController.GetActivePack(ConditionType.Comeback);
        }
    }

    /// <summary>The calendar of events has the dates of festivals.</summary>
    [Theory]
    [InlineData("2026-12-31", true)]
    [InlineData("2027-02-10", false)]
    public void TheFestivalsPackIsThereAtFestivals(string day, bool isThere)
    {
        SignIn();
        Time.Offset += DateTime.Parse(day, System.Globalization.CultureInfo.InvariantCulture) - Server.Now;
        App.InjectMetagame(Server.Configuration.At(Server.Now).Values);
        Assert.Equal(isThere, App.Packs.First(static pack => pack.ConditionType == ConditionType.Festival).IsValid);
    }

    /// <summary>Nor does it return with the pack's next purchase cycle, to a player who was away meanwhile.</summary>
    [Fact]
    public void TheFestivalsPackThatWasShownDoesNotReturnWithoutAFestival()
    {
        SignIn();
        Change(Veteran.Become);
        var pack = App.Packs.First(static pack => pack.ConditionType == ConditionType.Festival);
        Change(player => player.User.packsStates![pack.UniqueId] = new() { cycleStartDate = player.Now });
        TrialBilling.Open(Host, () => Server);
        Fetch();
        FramesUntil(() => App.Store.CanMakePayments);
        Celebrate();
        Assert.Equal(pack, App.ConditionPackController.GetActivePack(ConditionType.Festival));
        ConditionPackController.Show(pack);
        Time.Offset += pack.CycleDuration + TimeSpan.FromDays(1);
        Fetch();
        FramesUntil(() => App.Store.CanMakePayments);
        Assert.Null(App.ConditionPackController.GetActivePack(ConditionType.Festival));
        Celebrate();
        Assert.Equal(pack, App.ConditionPackController.GetActivePack(ConditionType.Festival));

        void Celebrate()
        {
            var now = Host.Clock.UtcNow;
            pack.LimitedTimeOffer = new($"{now.AddDays(-1):yyyy-MM-dd HH:mm:ss}", $"{now.AddDays(4):yyyy-MM-dd HH:mm:ss}");
        }
    }

    /// <summary>Home checks the conditions with each change of the profile, but analytics get a new offer only once.</summary>
    [Fact]
    public void APackThatComesIsReportedOnce()
    {
        var told = new List<string>();
        SignIn();
        Change(Veteran.Become);
        Change(ForgetOutfit);
        Fetch();
        Host.Get<Analytics.Reports>().Reported += (name, _) => told.Add(name);
        var pack = App.ConditionPackController.GetActivePack(ConditionType.TankPromotion);
        Assert.NotNull(pack);
        foreach (var isSeen in (bool[])[false, true])
        {
            if (isSeen)
                ConditionPackController.Show(pack);
            Profile.SoftCurrency++;
            Assert.Equal(pack, App.ConditionPackController.GetActivePack(ConditionType.TankPromotion));
            Assert.Single(told, "PackTrigger");
        }
    }

    /// <summary>An event's dates refer to the device's clock, which may be wrong, but the countdown to the server's. Both end at the same
    /// moment.</summary>
    [Theory]
    [InlineData(ConditionType.SoftCurrencyEventNonPayer, 10)]
    [InlineData(ConditionType.Festival, -10)]
    public void AnEventsOfferEndsWithItsDays(ConditionType type, int minutesAhead)
    {
        SignIn();
        App.ServerTimeOffset -= TimeSpan.FromMinutes(minutesAhead);
        var pack = App.Packs.First(pack => pack.ConditionType == type);
        var now = Host.Clock.UtcNow;
        pack.LimitedTimeOffer = new($"{now.AddDays(-1):yyyy-MM-dd HH:mm:ss}", $"{now.AddHours(5):yyyy-MM-dd HH:mm:ss}");
        Assert.Equal(App.ServerTime.AddHours(5), ConditionPackController.Show(pack), TimeSpan.FromSeconds(2));
    }

    /// <summary>The server refuses the gift for returning players to a player who was never away.</summary>
    [Fact]
    public void WhoWasntAwayGetsNoWelcome()
    {
        SignIn();
        var gift = App.Packs.First(static pack => pack.ConditionType == ConditionType.Comeback).CreatePackItem();
        App.Store.Purchase(gift, null, Store.Currency.FreeIap);
        FramesUntil(() => Resyncs > 0);
        Assert.Equal(0, Kept().packsStates?.GetValueOrDefault(gift.UniqueId)?.cycleCount ?? 0);
    }

    private static void Suit(Player player, ConditionType type)
    {
        var user = player.User;
        (user.hardCurrency, user.lastVipLoginDate, user.lastLoginDate, player.Account.CameBack) =
            (5000, player.Now, player.Now, player.Now);
        (user.paying, user.estimatedExpenseDollars, user.maxSinglePayment) = type.ToString() switch
        {
            var name when name.EndsWith("SmallPayer", StringComparison.Ordinal) => (true, "4.99", "4.99"),
            var name when name.EndsWith("MidPayer", StringComparison.Ordinal) => (true, "30.49", "9.99"),
            var name when name.EndsWith("BigPayer", StringComparison.Ordinal) => (true, "120", "49.99"),
            var name when name.EndsWith("SuperPayer", StringComparison.Ordinal) => (true, "999.99", "99.99"),
            _ => (false, "0", "0"),
        };
        switch (type)
        {
            case ConditionType.Level:
                user.vipEndingDate = player.Now.AddDays(-1);
                break;
            case ConditionType.Energy or ConditionType.EnergyLack:
                user.energy = 0;
                break;
            case ConditionType.SoftLack:
                user.softCurrency = 100;
                break;
            case ConditionType.HardLack:
                user.hardCurrency = 3;
                break;
            case ConditionType.TechLack:
                user.techTreePoints = 0;
                break;
            // Only a pack with a tank is also offered to players who own its paint.
            case ConditionType.RandomPack03 or ConditionType.RandomPack04:
                ForgetOutfit(player);
                break;
            case ConditionType.TankUpgrade:
                player.AddTank(Data.Tanks.First(static tank => tank.Name == "Briar").UniqueId);
                player.Tanks.Find(static tank => Data.Tanks[tank.tankId].Name == "Briar")!.partsLevels = new();
                break;
        }
    }

    private static void ForgetOutfit(Player player)
    {
        player.Patterns.Clear();
        player.Decals.Clear();
        player.Inventory.Clear();
        player.Ammo.Clear();
    }

    /// <summary>Sets the conditions that are counted on the device only.</summary>
    private static void Suit(LocalProfile profile, ConditionType type)
    {
        profile.LoseChainCount = type == ConditionType.LoseChain ? 3 : 0;
        profile.LoseChainByPvpCount = type == ConditionType.LoseChainPVP ? 4 : 0;
        profile.CheatSetDaysSinceLastRankUp(type == ConditionType.RankPromotion ? 0 : 9);
    }
}
