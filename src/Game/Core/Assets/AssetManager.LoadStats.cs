namespace Duskroll.Core.Assets;

public sealed partial class AssetManager
{
    /// <summary>How the load of a bundle went.</summary>
    public readonly record struct LoadStats(long StatusCode, bool IsDownload, ulong DownloadedBytes, TimeSpan Duration, bool IsBackground);
}
