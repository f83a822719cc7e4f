namespace Duskroll.Social.Legions.Windows;

/// <summary>What a legion wins more for its place among all.</summary>
internal static class LegionRank
{
    /// <summary>Asks for the place, and tells it with the multiple. Without an answer nothing is told.</summary>
    public static void Ask(UniqueId legion, Action<int, float> tell) =>
        App.GetPlayerLegionInBestLegions(legion.ToString()).Then(place => tell(place!.rank, App.GetClanWarRankRewardMultiple(place.rank)));
}
