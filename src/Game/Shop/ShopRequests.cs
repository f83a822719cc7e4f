using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Server;

namespace Duskroll.Shop;

/// <summary>Requests for bonuses on purchases and for coupons.</summary>
public static class ShopRequests
{
    extension(App)
    {
        /// <summary>Claims the bonus for the first purchase.</summary>
        public static Task<ClanWarRewards?> ClaimFirstPurchase() =>
            Server.ClaimFirstIapBonus().Then(static _ => App.UserProfile?.ClaimFirstIapBonus());

        /// <summary>Claims the reward for buying all packs of a set.</summary>
        public static Task<ClanWarRewards?> ClaimSet(UniqueId set) => Server.ClaimMultiPacksReward().Then(_ =>
        {
            if (App.UserProfile is { } profile)
                (profile.MultiPacksTutorialDone, profile.ClaimedSets) = (false, [.. profile.ClaimedSets, set]);
        });

        public static Task<HcRewardCouponInfo?> ClaimHcRewardCoupon(UniqueId rewardId) => Server.ClaimHcRewardCoupon(rewardId);
    }

    private static MetagameHandlerClient Server => App.GetMetagameHandlerClient();
}
