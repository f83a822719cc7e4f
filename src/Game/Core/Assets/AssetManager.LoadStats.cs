namespace Duskroll.Core.Assets;

public sealed partial class AssetManager
{
    /// How the load of a bundle went.
    public readonly record struct LoadStats(long StatusCode, bool IsDownload, ulong DownloadedBytes, TimeSpan Duration, bool IsBackground);
}
