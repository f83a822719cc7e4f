/*
 * Opens the coupon window on a local profile and follows it from an empty list, through one coupon
 * in force and one in the queue, to a day of VIP. The constructor puts the profile into App first,
 * so the test changes the same object that the window follows. Frames must pass after each change
 * before the rows are compared.
 */
using Duskroll.Engine.Tests.Interface;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Ui;

public sealed class CouponsListWindowTests : IDisposable
{
    private readonly Menus _menus = new();
    private readonly LocalProfile _profile;

    public CouponsListWindowTests()
    {
        App.InitializeUserProfile(Json.Read<UserProfile>(File.ReadAllText(Path.Combine(ContentFolder.Find("server")!, "newcomer.json")))!);
        _profile = App.UserProfile!;
    }

    private Player Player => _menus.Player;

    public void Dispose() => _menus.Dispose();

    [Fact]
    public void TheListShowsWhatHoldsAndWhatComesNextAndFollowsThePlayer()
    {
        var window = _menus.Manager.ActiveCouponsWindow;
        _menus.Manager.AppendWindow(window);
        _menus.Settle();
        Assert.Empty(Rows());
        Assert.NotNull(window.GetBelow<EmptyNote>());

        var reward = App.HcRewardCoupons.First().CreateItem();
        reward.ExpireTime = App.ServerTime.AddHours(5);
        _profile.PendingHcRewardCoupons.Enqueue(App.HcRewardCoupons.First().CreateItem());
        _profile.HcRewardCoupon = reward;
        Player.Step(2);
        Assert.Equal([("50 gold", "5h"), ("50 gold", "")], Rows().Select(r => (r.Title, r.GetBelow<TimeChip>()?.Time.Text ?? "")));
        Assert.All(Rows(), row => Assert.True(row.IsDimmed, "Nothing holds without VIP"));

        var asked = 0;
        Player.Host.Get<Wallet>().GetVip = () => asked++;
        // Without VIP the row's button leads to the VIP offer, which is replaced here by a
        // counter.
        Player.Click(Rows()[0].GetBelow<SmallButton>()!);
        Assert.Equal(1, asked);
        _profile.VipEndingDate = App.ServerTime.AddDays(1);
        Player.Step(2);
        // VIP lights the coupon in force; the queued one stays dimmed.
        Assert.Equal([false, true], Rows().Select(r => r.IsDimmed));

        List<CouponRow> Rows() => window.GetAllBelow<CouponRow>();
    }
}
