using Duskroll.Engine.Assets;

namespace Duskroll.Core;

/// The files that are installed with the game.
public static class InstalledContent
{
    /// Lets a run load assets from them; whoever composes a run calls this once.
    public static void Open(Host host)
    {
        var assets = host.Get<AssetStore>();
        if (ContentFolder.Find("") is { } folder)
            assets.Open(new AssetFolder(folder));
        else
            Log.Error("There is no folder content beside the program or above it");
    }
}
