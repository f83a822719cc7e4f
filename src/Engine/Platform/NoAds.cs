namespace Duskroll.Engine.Platform;

public sealed class NoAds : IAds
{
    public bool IsReady(IAds.AdKind kind) => false;

    public void Show(IAds.AdKind kind, Action<bool> ended) => ended(false);
}
