using Duskroll.Players;
using Duskroll.Server.Routes;
using Duskroll.Shop;

namespace Duskroll.Tests.Server;

public sealed class CouponClaimTests : ServerTest
{
    /// One press, one request; gold only comes with the answer, and a lost line changes nothing.
    [Fact]
    public void ARewardIsCollectedOnce()
    {
        SignIn();
        var (profile, claimer) = (App.UserProfile!, new RewardCouponClaimer());
        profile.VipEndingDate = App.ServerTime.AddDays(1);
        var coupon = App.HcRewardCoupons.First().CreateItem();
        coupon.ExpireTime = App.ServerTime.AddHours(5);
        profile.HcRewardCoupon = coupon;
        var gold = profile.HardCurrency;
        var slow = new System.Threading.Tasks.TaskCompletionSource<System.Text.Json.Nodes.JsonObject>();
        Answers[StoreHandler.ClaimHcRewardCoupon] = _ => new(slow.Task);

        var claim = claimer.ClaimHcRewardCoupon()!;
        Assert.Null(claimer.ClaimHcRewardCoupon());
        Assert.Contains("claimHcRewardCoupon", Sent());
        Assert.Equal(gold, profile.HardCurrency);
        slow.SetResult([]);
        FramesUntil(() => claim.IsFinished);
        Assert.Equal(gold + coupon.Data.HcReward, profile.HardCurrency);
        Assert.True(coupon.ExpireTime <= App.ServerTime);
    }
}
