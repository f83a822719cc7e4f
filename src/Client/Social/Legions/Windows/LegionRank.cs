namespace Duskroll.Social.Legions.Windows;

/// <summary>A legion's bonus for its place in the ranking.</summary>
internal static class LegionRank
{
    /// <summary>Fetches the place and calls <paramref name="tell"/> with it and the bonus; not when the request fails.</summary>
    public static void Ask(UniqueId legion, Action<int, float> tell) =>
        App.GetPlayerLegionInBestLegions(legion.ToString()).Then(place => tell(place!.rank, App.GetClanWarRankRewardMultiple(place.rank)));
}
