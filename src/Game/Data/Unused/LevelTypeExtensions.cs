namespace Duskroll.Data.Unused;

public static class LevelTypeExtensions
{
    /// <summary>Returns the mode's English name. Newer modes are called "Free for All".</summary>
    public static string GetName(this GameMode mode) => mode switch
    {
        GameMode.DeathMatch => "Team",
        GameMode.Conquest => "Conquest",
        GameMode.CaptureTheFlag => "Capture The Flag",
        _ => "Free for All",
    };
}
