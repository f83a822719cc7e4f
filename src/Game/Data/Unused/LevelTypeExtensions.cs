namespace Duskroll.Data.Unused;

public static class LevelTypeExtensions
{
    /// <summary>The mode's name in English, also for modes that were added later and play like Free for All.</summary>
    public static string GetName(this GameMode mode) => mode switch
    {
        GameMode.DeathMatch => "Team",
        GameMode.Conquest => "Conquest",
        GameMode.CaptureTheFlag => "Capture The Flag",
        _ => "Free for All",
    };
}
