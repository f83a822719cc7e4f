namespace Duskroll.Engine.Platform;

public interface IAds
{
    /// Whether one is loaded and can be shown now.
    bool IsReady(AdKind kind);

    /// Shows an ad; tells whether it was watched to its end.
    void Show(AdKind kind, Action<bool> ended);

    enum AdKind { Rewarded, Interstitial }
}
