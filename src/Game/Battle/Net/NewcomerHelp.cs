using Duskroll.Battle.Sim.Bots;
using Duskroll.Players.Records;

namespace Duskroll.Battle.Net;

/// <summary>Help for newcomers who are alone among bots.</summary>
public static class NewcomerHelp
{
    /// <summary>Number of battles in which a newcomer can get help.</summary>
    private const int MaxBattles = 50;

    /// <summary>The second tier's first tank has no upgrades yet, and its bots are the first with upgrades, cards and skills. With this
    /// exponent three in four are easy, so that the new tank isn't a step back.</summary>
    private const float SecondTierExponent = 8;

    /// <summary>True until the player has done well in more than half of his battles: won, or, without teams, reached the upper half of the
    /// places. The bots of his team are good until then, the others easy. Losing on purpose gains nothing, because each battle won with
    /// help brings its end closer.</summary>
    public static bool IsDue(UserProfile account) =>
        IsNewcomer(account) && 2 * (account.totalWins + account.highPlaces) <= CountBattles(account);

    public static AIController.DifficultyLevel DifficultyOf(bool isMate) =>
        isMate ? AIController.DifficultyLevel.Hard : AIController.DifficultyLevel.Easy;

    /// <summary>The lowest exponent for the upgrades and difficulty of bots; the higher, the weaker they are.</summary>
    public static float LeastExponent(UserProfile account, int tier) => tier == 2 && IsNewcomer(account) ? SecondTierExponent : 0;

    private static bool IsNewcomer(UserProfile account) => CountBattles(account) < MaxBattles;

    private static int CountBattles(UserProfile account) => account.totalWins + account.totalLoses;
}
