using Duskroll.Players;

namespace Duskroll.Social.Legions.Windows;

/// <summary>What the player's legion wins more for its place among all.</summary>
internal static class LegionRank
{
    /// <summary>Asks for the place, and tells it with the multiple. Without an answer nothing is told.</summary>
    public static void Ask(Action<int, float> tell)
    {
        if (App.UserProfile?.PlayerClan?.Clan is { } clan)
            App.GetPlayerLegionInBestLegions(clan.publicId.ToString())
                .Then(place => tell(place!.rank, App.GetClanWarRankRewardMultiple(place.rank)));
    }
}
