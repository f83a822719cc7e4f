namespace Duskroll.Engine.Platform;

/// <summary>Shows nobody anything, but keeps what it was told. Nobody is signed in until a test says so.</summary>
public sealed class KeptAchievements : IAchievements
{
    public bool IsSignedIn { get; set; }

    public Dictionary<string, double> Reported { get; } = [];

    public void Show()
    {
    }

    public void Report(string id, double percent) => Reported[id] = percent;
}
