using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Server;

namespace Duskroll.Shop;

/// <summary>What buyers get besides what they paid for.</summary>
public static class ShopRequests
{
    extension(App)
    {
        /// <summary>The gift for the first purchase.</summary>
        public static Task<ClanWarRewards?> ClaimFirstPurchase() =>
            Server.ClaimFirstIapBonus().Then(static _ => App.UserProfile?.ClaimFirstIapBonus());

        /// <summary>The reward for who has bought all packs of a set.</summary>
        public static Task<ClanWarRewards?> ClaimSet(UniqueId set) => Server.ClaimMultiPacksReward().Then(_ =>
        {
            if (App.UserProfile is { } profile)
                (profile.MultiPacksTutorialDone, profile.ClaimedSets) = (false, [.. profile.ClaimedSets, set]);
        });
    }

    private static MetagameHandlerClient Server => App.GetMetagameHandlerClient();
}
