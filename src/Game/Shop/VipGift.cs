using Duskroll.Engine.Storage;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Players.Records.Clans;
using Duskroll.Server;

namespace Duskroll.Shop;

/// <summary>Claims the gift for a player's first VIP time. The claim is repeated until the server has answered, also after a
/// restart.</summary>
public static class VipGift
{
    private static Preferences Kept => Host.Current.Get<Preferences>();

    private static string Key => $"{App.UserProfile!.PublicId}VipGift";

    /// <summary>Call this once for each profile.</summary>
    public static void Subscribe(LocalProfile profile)
    {
        profile.ChangeToNewVip += () =>
        {
            Kept.Set(Key, 1);
            Claim();
        };
        if (Kept.Has(Key))
            Claim();
    }

    private static void Claim() => App.GetMetagameHandlerClient().ClaimNewVipReward().OnFinished((Task<ClanWarRewards?> reply) =>
    {
        if (reply.IsFaulted || App.UserProfile is not { } profile)
            return;
        Kept.Delete(Key);
        // Without a list of crates, an earlier answer was lost, and the profile already includes the gift.
        if (reply.Result?.rewards is not { } opened)
            return;
        var gift = App.ActivityData.newVipRewards ?? new();
        profile.ApplyAnnexReward(gift);
        opened.ForEach(rewards => profile.Reward(rewards, false));
        Host.Current.Find<Store.IClerk>()?.ShowGift(gift, opened);
    });
}
