using Duskroll.Career;
using Duskroll.Events;
using Duskroll.Players;

namespace Duskroll.Battle.Net;

/// <summary>Rewards of a league for a won or lost battle.</summary>
public readonly record struct BattlePay(int SoftCurrency, int TechPoints, int GlobalTechPoints)
{
    /// <summary>The multiplier is that of the player's VIP level, or 1. <paramref name="globalTechPoints"/> is the factor from a tank's
    /// tech points to those for any tank.</summary>
    public static BattlePay Of(LeagueData league, bool victory, float multiplier, float globalTechPoints)
    {
        var techPoints = (int)MathF.Ceiling((victory ? league.TechPointsWin : league.TechPointsLose) * multiplier);
        return new(
            (int)MathF.Round((victory ? league.RewardWin : league.RewardLose) * multiplier),
            techPoints,
            LocalProfile.ConvertToGlobalTechPoints(techPoints, globalTechPoints));
    }

    /// <summary>Silver for collected silver pickups.</summary>
    public static int OfPickups(LeagueData league, int count, float multiplier) =>
        (int)MathF.Round(count * league.RewardDropSoft * multiplier);
}
