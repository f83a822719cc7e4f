using System.Globalization;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Events.Tower;
using Duskroll.Garage;
using Duskroll.LocalServer.Accounts;
using Duskroll.Players.Records;
using Duskroll.Server.Configuration;
using Duskroll.Shop;

namespace Duskroll.Tests.Accounts;

/// <summary>A purchase that is made just before a price or a bonus ends, and arrives just after, counts as the player saw it.</summary>
public sealed class LateOrderTests : AccountServerTest
{
    private const int Purse = 100_000;

    /// <summary>Time until the end when the player signs in. A longer leap of the clock would break the connection.</summary>
    private static readonly TimeSpan _left = TimeSpan.FromSeconds(9);

    private static readonly TimeSpan _late = TimeSpan.FromSeconds(1);

    /// <summary>The pack to buy (paint when empty), and a state of the account that ends at the given time.</summary>
    private static readonly Dictionary<string, (string Pack, Action<UserProfile, DateTime> Prepare)> _ends = new()
    {
        ["VIP's price"] = ("Technology Pack", static (user, end) => user.vipEndingDate = end),
        ["VIP's longer rent"] = ("", static (user, end) => user.vipEndingDate = end),
        ["a price of his own"] = ("", static (user, end) => user.discountOffers =
            [new() { id = UniqueId.Generate(), endDate = end, discounts = [new() { value = 0.5f, filter = new() { type = "pattern" } }] }]),
    };

    /// <summary>The start of the week's day on which the sale has just ended, and a purchase in it.</summary>
    private static readonly Dictionary<string, (int Week, DayOfWeek Day, Action Buy)> _sales = new()
    {
        ["paint"] = (7, DayOfWeek.Monday, static () => Buy(GameData.Current.Patterns[0].CreateItem())),
        ["a VIP's paint"] = (7, DayOfWeek.Monday, static () => Buy(GameData.Current.Patterns[0].CreateItem())),
        ["parts"] = (8, DayOfWeek.Monday, static () =>
            Buy(Profile.Inventory.OfType<TankData.Item>().First().GetBuyablePartUpgrade(TankData.PartName.Engine, 0))),
        ["tanks"] = (4, DayOfWeek.Monday, static () => Buy(GameData.Current.Tanks.First(static tank => tank.Tier == 3).CreateItem())),
        ["crates"] = (5, DayOfWeek.Monday, static () => BuyPack(App.ActivityData.FindReduced(Named("Gold Crate"))!.Value)),
        ["coupon"] = (1, DayOfWeek.Monday, static () =>
            BuyPack(Data.DiscountCoupons.OfType<PackCouponData>().First().CouponerizingMap[1].value)),
        ["tower"] = (4, DayOfWeek.Friday, static () => App.ResurgenceFortuneTower(
            FortuneTowerManager.FortuneTower_Gold, App.ActivityData.FortuneTowerDeathCost(0))),
    };

    private DateTime _end;

    public static TheoryData<string> Ends => new(_ends.Keys);

    public static TheoryData<string> Sales => new(_sales.Keys);

    [Theory]
    [MemberData(nameof(Ends))]
    public void WhatEndsOnTheWayCounts(string what)
    {
        var (pack, prepare) = _ends[what];
        Enter(user => prepare(user, _end));
        Store.IBuyable thing = pack == "" ? (Store.IBuyable)GameData.Current.Patterns[0].CreateItem() : Named(pack).CreatePackItem();
        DoLate(() => Buy(thing));
        AssertBothSidesAgree();
        Assert.Equal(Kept().patterns!.LastOrDefault()?.expiresAt ?? default, Profile.EquippedPattern?.ExpireTime ?? default, _left + _late);
        Assert.Equal(0, Resyncs);
    }

    /// <summary>The configuration that announces the sale expires with it.</summary>
    [Theory]
    [MemberData(nameof(Sales))]
    public void ASalesLastPriceCounts(string sale)
    {
        var (week, day, buy) = _sales[sale];
        Time.Offset += ISOWeek.ToDateTime(2027, week, day) - _left - Server.Now;
        Enter(user =>
        {
            user.vipEndingDate = sale switch
            {
                "coupon" => _end.AddDays(9),
                "a VIP's paint" => _end.AddSeconds(-1),
                _ => null,
            };
            (user.activeCouponId, user.activeCouponExpiringDate) = (Data.DiscountCoupons[0].UniqueId, _end);
        });
        Change(static player => player.Account.Tower = new()
        {
            isInTower = true, level = 2, status = FortuneTowerManager.FortuneTowerStatus_Death, deathCount = 1,
            currentRewards = [new() { death = true }],
        });
        App.InjectMetagame(Server.Configuration.Values);
        Fetch();
        Result(Client.GetActivityLogs());
        DoLate(buy);
        AssertBothSidesAgree();
        Assert.True(Kept().softCurrency + Kept().hardCurrency != 2 * Purse);
        Assert.Equal(0, Resyncs);
    }

    [Fact]
    public void AVipsLastCouponIsPaid()
    {
        var coupon = Data.RewardCoupons[0];
        Enter(user => (user.vipEndingDate, user.activeVipHcRewardId, user.activeVipHcRewardExpiringDate) =
            (_end, coupon.UniqueId, _end.AddDays(1)));
        DoLate(static () => new RewardCouponClaimer().ClaimHcRewardCoupon());
        AssertBothSidesAgree();
        Assert.Equal((Purse + coupon.HcReward, 0), (Kept().hardCurrency, Resyncs));
    }

    /// <summary>The purchase counts for the cycle that was ending, so the whole limit is available in the next one.</summary>
    [Fact]
    public void APackIsCountedInTheCycleInWhichHeBoughtIt()
    {
        var pack = Named("Technology Pack");
        Enter(user => (user.packsStates ??= [])[pack.UniqueId] = new()
        {
            cycleStartDate = _end - pack.CycleDuration, cycleCount = pack.CycleLimit - 1,
        });
        DoLate(() => Buy(pack.CreatePackItem()));
        for (var i = 0; i < pack.CycleLimit; i++)
            Result(App.Store.Purchase(pack.CreatePackItem()));
        AssertBothSidesAgree();
        Assert.Equal(0, Resyncs);
    }

    /// <summary>The extra card counts for the week that has ended. An order that has ended is paid out, so its second row is
    /// refused.</summary>
    [Theory]
    [InlineData("Extra Card", 120)]
    [InlineData("Full Pay", 0)]
    public void NobodyPaysForTheNextSecondRow(string pack, int price)
    {
        Time.Offset += ISOWeek.ToDateTime(2027, 11, DayOfWeek.Monday) - _left - Server.Now;
        Enter(static _ => { });
        Change(player => player.Account.CheckIn = new() { Start = _end.Date.AddDays(-Account.CheckInWeek.Days) });
        DoLate(() => Client.BuyPack(Named(pack).UniqueId, Store.Currency.Hard));
        Assert.Equal(Purse - price, Kept().hardCurrency);
        Change(player =>
        {
            Assert.False(player.CheckIn.Show().hasExtraRewards || player.MilitaryOrders.Find(0)!.hasExtraRewards);
            // The past week's second row was granted.
            Assert.Equal(price > 0, player.Letters.Exists(static letter => letter.title == "Seven days"));
        });
    }

    private static PackItemData Named(string pack) => Data.Packs.First(other => other.Name == pack);

    private void Enter(Action<UserProfile> prepare)
    {
        SignIn();
        _end = Server.Now + _left;
        Change(player =>
        {
            player.AddScore(Data.Ranks[^1].ScoreNeeded);
            player.Account.HasVipGift = true;
            // The daily login bonus would change the VIP points.
            player.User.lastVipLoginDate = player.Now;
            (player.User.softCurrency, player.User.hardCurrency, player.User.vipPoints) =
                (Purse, Purse, Data.VipLevels[^1].VipPointsNeeded);
            prepare(player.User);
        });
        Fetch();
        Frame();
    }

    private static void BuyPack(UniqueId id) => Buy(App.Packs[id].CreatePackItem());

    private static void Buy(Store.IBuyable thing)
    {
        var order = App.Store.Buy(thing, null);
        App.Store.UpdateOrder(order);
        Assert.Equal(Store.OrderState.Claimed, order.State);
    }

    private void DoLate(Action buy)
    {
        var answer = HoldAnswers();
        buy();
        Assert.True(App.ServerTime < _end);
        Time.Offset += _end + _late - Server.Now;
        answer.Set();
        Settle();
    }
}
