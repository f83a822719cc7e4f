/*
 * Loads each design by its file's name without the extension, one at a time as the caller
 * enumerates, in an ordinal order that does not depend on the culture.
 */
using Duskroll.Engine.Assets;
using Duskroll.Engine.Models;

namespace Duskroll.Gallery.Models;

/// <summary>All tank designs of the game.</summary>
internal static class Designs
{
    public static IEnumerable<TankDesign> All(Host host) =>
        Directory.EnumerateFiles(ContentFolder.Find("data/models")!, "*.json").Order(StringComparer.Ordinal)
            .Select(file => host.Get<AssetStore>().Load<TankDesign>(Path.GetFileNameWithoutExtension(file)));
}
