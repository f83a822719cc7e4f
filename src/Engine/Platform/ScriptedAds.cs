namespace Duskroll.Engine.Platform;

/// Ads that end at once. The next ones end as told; others are watched to their end.
public sealed class ScriptedAds : IAds
{
    public Queue<bool> Outcomes { get; } = new();

    public List<IAds.AdKind> Shown { get; } = [];

    public bool IsReady(IAds.AdKind kind) => true;

    public void Show(IAds.AdKind kind, Action<bool> ended)
    {
        Shown.Add(kind);
        ended(!Outcomes.TryDequeue(out var watched) || watched);
    }
}
