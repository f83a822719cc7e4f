using Duskroll.Career;
using Duskroll.Events;
using Duskroll.Players;

namespace Duskroll.Battle.Net;

/// <summary>What a league pays for a battle that was won or lost.</summary>
public readonly record struct BattlePay(int SoftCurrency, int TechPoints, int GlobalTechPoints)
{
    /// <summary>The multiplier is that of the player's VIP level, or 1; the other factor turns a tank's points into those for any
    /// tank.</summary>
    public static BattlePay Of(LeagueData league, bool victory, float multiplier, float globalTechPoints)
    {
        var techPoints = (int)MathF.Ceiling((victory ? league.TechPointsWin : league.TechPointsLose) * multiplier);
        return new(
            (int)MathF.Round((victory ? league.RewardWin : league.RewardLose) * multiplier),
            techPoints,
            LocalProfile.ConvertToGlobalTechPoints(techPoints, globalTechPoints));
    }

    /// <summary>What was picked up in silver.</summary>
    public static int OfPickups(LeagueData league, int count, float multiplier) =>
        (int)MathF.Round(count * league.RewardDropSoft * multiplier);
}
