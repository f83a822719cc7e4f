namespace Duskroll.Core.Assets;

public sealed partial class AssetManager
{
    /// <summary>Statistics of one load, for events and reports.</summary>
    public readonly record struct LoadStats(long StatusCode, bool IsDownload, ulong DownloadedBytes, TimeSpan Duration, bool IsBackground);
}
