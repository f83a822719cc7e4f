using Duskroll.Engine.Assets;

namespace Duskroll.Core;

/// <summary>The files that are installed with the game.</summary>
public static class InstalledContent
{
    /// <summary>Lets a run load assets from them; whoever composes a run calls this once.</summary>
    public static void Open(Host host)
    {
        var assets = host.Get<AssetStore>();
        if (ContentFolder.Find("") is { } folder)
            assets.Open(new AssetFolder(folder));
        else
            Log.Error("There is no folder content beside the program or above it");
    }
}
