using Duskroll.Events;
using Duskroll.Players;

namespace Duskroll.Battle.Net;

/// What a league pays for a battle that was won or lost.
public readonly record struct BattlePay(int SoftCurrency, int TechPoints, int GlobalTechPoints)
{
    /// The multiplier is that of the player's VIP level, or 1; the other factor turns a tank's points into those for any tank.
    public static BattlePay Of(LeagueData league, bool victory, float multiplier, float globalTechPoints)
    {
        var techPoints = (int)MathF.Ceiling((victory ? league.TechPointsWin : league.TechPointsLose) * multiplier);
        return new(
            (int)MathF.Round((victory ? league.RewardWin : league.RewardLose) * multiplier),
            techPoints,
            LocalProfile.ConvertToGlobalTechPoints(techPoints, globalTechPoints));
    }

    /// What was picked up in silver.
    public static int OfPickups(LeagueData league, int count, float multiplier) => (int)MathF.Round(count * league.RewardDropSoft * multiplier);
}
