using Duskroll.Players;

namespace Duskroll.Social.Legions.Windows;

/// What the player's legion wins more for its place among all.
internal static class LegionRank
{
    /// Asks for the place, and tells it with the multiple. Without an answer nothing is told.
    public static void Ask(Action<int, float> tell)
    {
        if (App.UserProfile?.PlayerClan?.Clan is { } clan)
            App.GetPlayerLegionInBestLegions(clan.publicId.ToString()).Then(place => tell(place!.rank, App.GetClanWarRankRewardMultiple(place.rank)));
    }
}
