namespace Duskroll.Engine.Platform;

/// <summary>Records reported achievements and shows nothing. Tests make it available and sign the player in.</summary>
public sealed class KeptAchievements : IAchievements
{
    public bool IsAvailable { get; set; }

    public bool IsSignedIn { get; set; }

    /// <summary>How often the list was opened.</summary>
    public int Shown { get; private set; }

    public Dictionary<string, double> Reported { get; } = [];

    public void Show() => Shown++;

    public void Report(string id, double percent) => Reported[id] = percent;
}
