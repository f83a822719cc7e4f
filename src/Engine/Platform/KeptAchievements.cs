namespace Duskroll.Engine.Platform;

/// <summary>Records reported achievements and shows nothing. Tests sign the player in.</summary>
public sealed class KeptAchievements : IAchievements
{
    public bool IsSignedIn { get; set; }

    public Dictionary<string, double> Reported { get; } = [];

    public void Show()
    {
    }

    public void Report(string id, double percent) => Reported[id] = percent;
}
