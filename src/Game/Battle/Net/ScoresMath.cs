namespace Duskroll.Battle.Net;

/// <summary>Score for each action in a battle. Tiers are those of tanks.</summary>
public static class ScoresMath
{
    public const int FirstBloodKillMultiplier = 20;
    public const int KillMultiplier = 10;
    public const int ComboMultiplier = 5;
    public const int OneShotKill = 5;
    public const int Revenge = 5;
    public const int StealFlag = 50;
    public const int RecoverFlag = 50;
    public const int CaptureFlag = 200;

    public static int KillScore(bool firstBlood, int tier) => tier * (firstBlood ? FirstBloodKillMultiplier : KillMultiplier);

    public static int ComboScore(int multiplier) => ComboMultiplier * Math.Clamp(multiplier, 0, 10);

    /// <summary>For each survivor of a death; higher when few are left.</summary>
    public static int LastManStandingSurviveScore(int alives, int tier) => tier * alives switch
    {
        < 2 => 50,
        < 4 => 20,
        < 7 => 10,
        _ => 0,
    };

    public static int HardcoreDeathMatchKillScore(int tier) => 10 * tier;

    public static int HardcoreDeathMatchVictoryScore(int tier) => 100 * tier;
}
