using Duskroll.Engine.Assets;

namespace Duskroll.Core;

/// <summary>The assets that are installed with the game.</summary>
public static class InstalledContent
{
    /// <summary>Adds the installed content to a run's assets. Call this once when composing a run.</summary>
    public static void Open(Host host)
    {
        var assets = host.Get<AssetStore>();
        if (ContentFolder.Find("") is { } folder)
            assets.Open(new AssetFolder(folder));
        else
            Log.Error("There is no folder content beside the program or above it");
    }
}
