using Duskroll.Engine.Storage;

namespace Duskroll.Engine.Assets;

/// <summary>Assets that lie as plain files in a folder.</summary>
public sealed class AssetFolder(string folder) : IAssetSource
{
    public string Name => folder;

    public bool Has(string file) => SafeNames.IsInside(file) && File.Exists(Path.Combine(folder, file));

    public byte[]? Read(string file) => Has(file) ? File.ReadAllBytes(Path.Combine(folder, file)) : null;
}
