/*
 * Drives the coupon list and the coupon button at home against the test server. Change alters the
 * account on the server only, and Fetch then brings the client's profile up to date, so leaving
 * Fetch out makes the two disagree, which the refusal tests rely on. Kept reads the server's side
 * for comparison with App.UserProfile.
 */
using Duskroll.Engine.Interface;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Shop.Windows;
using Duskroll.Tests.Ui;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Shop;

public sealed class CouponsListWindowTests : WindowTest
{
    [Fact]
    public void ARewardIsCollectedOnceAndTheNextOneBegins()
    {
        var gold = Kept().hardCurrency;
        var window = Open<CouponsListWindow>();
        Assert.Equal(["Box of Silver for less", "50 gold", "50 gold"], Rows(window).Select(row => row.Title));
        // The last row is dimmed because its turn hasn't come. Collecting the first 50 gold
        // removes one row and lights up that last one, hence two undimmed rows afterwards.
        Assert.Equal([false, false, true], Rows(window).Select(row => row.IsDimmed));
        Assert.Superset(
            new HashSet<string> { "189", "270" }, Rows(window)[0].GetAllBelow<Label>().Select(static label => label.Text).ToHashSet());
        Press("Collect");
        Assert.Equal(gold + 50, Kept().hardCurrency);
        Assert.Equal(gold + 50, App.UserProfile!.HardCurrency);
        Assert.Equal([false, false], Rows(window).Select(row => row.IsDimmed));
    }

    [Fact]
    public void WithoutVipACouponLeadsThere()
    {
        var asked = 0;
        Host.Get<Wallet>().GetVip = () => asked++;
        Change(player => player.User.vipEndingDate = null);
        Fetch();
        var window = Open<CouponsListWindow>();
        Assert.All(Rows(window), row => Assert.True(row.IsDimmed));
        // "Collect" on a button that leads to a price would be misleading.
        var ways = window.GetAllBelow<SmallButton>().FindAll(static button => button.ActiveInScene);
        // Assert.All passes on an empty list, so the count is tested first.
        Assert.True(ways.Count > 2);
        Assert.All(ways, static way => Assert.Equal("Get VIP", way.Text));
        ways.ForEach(Press);
        Assert.Equal(ways.Count, asked);
    }

    /// <summary>VIP has ended on the server, but not yet in the client: no gold is credited, and none is animated.</summary>
    [Fact]
    public void WhatTheServerRefusesIsTold()
    {
        var window = Open<CouponsListWindow>();
        // There is no Fetch after this, so the client still believes in VIP and the button still
        // says "Collect". The server alone can refuse.
        var gold = Change(static player => player.User.vipEndingDate = player.Now.AddDays(-1)).hardCurrency;
        var collect = window.GetAllBelow<SmallButton>().First(static button => button.Text == "Collect");
        Exception? told = null;
        // The handler keeps the error, so the test can tell a refusal from a press that simply did
        // nothing.
        collect.Refused = error => told = error;
        Press(collect);
        Assert.Null(Host.Scenes.Find<FlyingGain>());
        Assert.Equal((gold, gold, true), (Kept().hardCurrency, App.UserProfile!.HardCurrency, told is RefusedException));
    }

    [Fact]
    public void WhatTheServerRefusesIsToldAtHomeToo()
    {
        var coupon = new RewardCouponButton();
        Manager.Object.AddChild(coupon.Object);
        ((IHomePart)coupon).Refresh(Profile);
        // As in the window, only the server learns that VIP has ended. The button was refreshed
        // before with a profile that still has it.
        Change(static player => player.User.vipEndingDate = player.Now.AddDays(-1));
        coupon.Click();
        Settle();
        Frames(30, 0.02);
        Assert.Equal(
            "That didn’t work, and nothing has changed. Try again.", Host.Scenes.Find<GenericMessage>()!.GetBelow<Label>()!.Text);
    }

    private static List<CouponRow> Rows(CouponsListWindow window) => window.GetAllBelow<CouponRow>();
}
