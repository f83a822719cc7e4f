/*
 * Claims a gold coupon twice while the server's answer is held back, then lets the answer succeed
 * or fail. This shows what the claimer does in between as well as at the end.
 */
using Duskroll.Players;
using Duskroll.Server.Routes;
using Duskroll.Shop;

namespace Duskroll.Tests.Server;

public sealed class CouponClaimTests : ServerTest
{
    /// <summary>A double click sends one request, and the gold comes only with a successful answer.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ARewardIsCollectedOnce(bool isRefused)
    {
        SignIn();
        var (profile, claimer) = (App.UserProfile!, new RewardCouponClaimer());
        profile.VipEndingDate = App.ServerTime.AddDays(1);
        var coupon = App.HcRewardCoupons.First().CreateItem();
        coupon.ExpireTime = App.ServerTime.AddHours(5);
        profile.HcRewardCoupon = coupon;
        var gold = profile.HardCurrency;
        // Keeps the request open until SetResult, so the second claim surely falls while the first
        // is under way.
        var slow = new System.Threading.Tasks.TaskCompletionSource<System.Text.Json.Nodes.JsonObject>();
        Answers[StoreHandler.ClaimHcRewardCoupon] = _ => new(slow.Task);

        var claim = claimer.ClaimHcRewardCoupon()!;
        Assert.Null(claimer.ClaimHcRewardCoupon());
        Assert.Contains("claimHcRewardCoupon", Sent());
        Assert.Equal(gold, profile.HardCurrency);
        // An empty object counts as success.
        slow.SetResult(isRefused ? new() { ["code"] = 400, ["error"] = new System.Text.Json.Nodes.JsonObject { ["error"] = "no" } } : []);
        FramesUntil(() => claim.IsFinished);
        Assert.Equal(isRefused ? gold : gold + coupon.Data.HcReward, profile.HardCurrency);
        // Success uses the coupon up by ending its time; after a refusal its five hours still run.
        Assert.Equal(isRefused, coupon.ExpireTime > App.ServerTime);
    }
}
