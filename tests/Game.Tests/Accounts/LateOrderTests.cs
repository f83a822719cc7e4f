using Duskroll.Data;
using Duskroll.Players.Records;
using Duskroll.Shop;

namespace Duskroll.Tests.Accounts;

/// <summary>He presses a moment before something ends, and the server hears of it a moment later: he gets what he saw, for the price that he
/// saw.</summary>
public sealed class LateOrderTests : AccountServerTest
{
    private const int Purse = 100_000;

    /// <summary>For the way into the game. The line would be lost by a longer leap of the clock.</summary>
    private static readonly TimeSpan _left = TimeSpan.FromSeconds(9);

    private static readonly TimeSpan _late = TimeSpan.FromSeconds(1);

    /// <summary>What he buys, and what ends with the moment that is given.</summary>
    private static readonly Dictionary<string, (string Pack, Action<UserProfile, DateTime> Prepare)> _ends = new()
    {
        ["VIP's price"] = ("Technology Pack", static (user, end) => user.vipEndingDate = end),
        ["VIP's longer rent"] = ("", static (user, end) => user.vipEndingDate = end),
        ["a price of his own"] = ("", static (user, end) => user.discountOffers =
            [new() { id = UniqueId.Generate(), endDate = end, discounts = [new() { value = 0.5f, filter = new() { type = "pattern" } }] }]),
    };

    private DateTime _end;

    public static TheoryData<string> Ends => new(_ends.Keys);

    [Theory]
    [MemberData(nameof(Ends))]
    public void WhatEndsOnTheWayCounts(string what)
    {
        var (pack, prepare) = _ends[what];
        Enter(user => prepare(user, _end));
        Store.IBuyable thing = pack == "" ? (Store.IBuyable)GameData.Current.Patterns[0].CreateItem() : Named(pack).CreatePackItem();
        BuyLate(thing);
        AssertBothSidesAgree();
        Assert.Equal(Kept().patterns!.LastOrDefault()?.expiresAt ?? default, Profile.EquippedPattern?.ExpireTime ?? default, _left + _late);
        Assert.Equal(0, Resyncs);
    }

    /// <summary>The last purchase of a cycle is none of the next one, in which he can buy as many again.</summary>
    [Fact]
    public void APackIsCountedInTheCycleInWhichHeBoughtIt()
    {
        var pack = Named("Technology Pack");
        Enter(user => (user.packsStates ??= [])[pack.UniqueId] = new()
        {
            cycleStartDate = _end - pack.CycleDuration, cycleCount = pack.CycleLimit - 1,
        });
        BuyLate(pack.CreatePackItem());
        for (var i = 0; i < pack.CycleLimit; i++)
            Result(App.Store.Purchase(pack.CreatePackItem()));
        AssertBothSidesAgree();
        Assert.Equal(0, Resyncs);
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
            // The bonus for coming isn't the pack's.
            player.User.lastVipLoginDate = player.Now;
            (player.User.softCurrency, player.User.hardCurrency, player.User.vipPoints) = (Purse, Purse, Data.VipLevels[^1].VipPointsNeeded);
            prepare(player.User);
        });
        Fetch();
        Frame();
    }

    private void BuyLate(Store.IBuyable thing)
    {
        var answer = HoldAnswers();
        var order = App.Store.Buy(thing, null);
        App.Store.UpdateOrder(order);
        Assert.Equal(Store.OrderState.Claimed, order.State);
        Assert.True(App.ServerTime < _end);
        Time.Offset += _end + _late - Server.Now;
        answer.Set();
        Settle();
    }
}
