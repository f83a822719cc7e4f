using Duskroll.Data;
using Duskroll.Players.Records;

namespace Duskroll.Social.Legions.Windows;

/// <summary>What a war brings for which score.</summary>
public static class WarTiers
{
    /// <summary>The highest one that a score has reached; an empty one below the first.</summary>
    public static ClanWarData.ChestReward Reached(long score) =>
        App.ClanWarData.ChestRewards.TakeWhile(tier => tier.minScore <= score).LastOrDefault();

    /// <summary>The one that comes after it. The last one follows itself; none when there is only one.</summary>
    public static ClanWarData.ChestReward? Next(long score)
    {
        var tiers = App.ClanWarData.ChestRewards;
        var reached = tiers.TakeWhile(tier => tier.minScore <= score).Count();
        return tiers.Count < 2 ? null : tiers[Math.Min(reached, tiers.Count - 1)];
    }

    /// <summary>The own part of all that was scored; half before anybody did.</summary>
    public static float ShareOf(UserProfile.ClanWar? war) =>
        war == null ? 0 : war.ClanModifiedScore + war.OpponentModifiedScore is > 0 and var all ? (float)war.ClanModifiedScore / all : 0.5f;
}
