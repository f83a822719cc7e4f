using Duskroll.Data;
using Duskroll.Players.Records;

namespace Duskroll.Social.Legions.Windows;

/// <summary>Reward tiers of a war by score.</summary>
public static class WarTiers
{
    /// <summary>The highest tier that a score has reached; the default value below the first one.</summary>
    public static ClanWarData.ChestReward Reached(long score) =>
        App.ClanWarData.ChestRewards.TakeWhile(tier => tier.minScore <= score).LastOrDefault();

    /// <summary>The tier after the reached one. At the last tier, that one again; null when there is only one.</summary>
    public static ClanWarData.ChestReward? Next(long score)
    {
        var tiers = App.ClanWarData.ChestRewards;
        var reached = tiers.TakeWhile(tier => tier.minScore <= score).Count();
        return tiers.Count < 2 ? null : tiers[Math.Min(reached, tiers.Count - 1)];
    }

    /// <summary>The player's legion's share of the total score; 0.5 before anybody has scored.</summary>
    public static float ShareOf(UserProfile.ClanWar? war) =>
        war == null ? 0 : war.ClanModifiedScore + war.OpponentModifiedScore is > 0 and var all ? (float)war.ClanModifiedScore / all : 0.5f;
}
