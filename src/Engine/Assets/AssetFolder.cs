using Duskroll.Engine.Storage;

namespace Duskroll.Engine.Assets;

/// A folder of the content as it is.
public sealed class AssetFolder(string folder) : IAssetSource
{
    public string Name => folder;

    public bool Has(string file) => SafeNames.IsInside(file) && File.Exists(Path.Combine(folder, file));

    public byte[]? Read(string file) => Has(file) ? File.ReadAllBytes(Path.Combine(folder, file)) : null;
}
