using Duskroll.Engine.Storage;

namespace Duskroll.Engine.Assets;

/// <summary>A folder of the content as it is.</summary>
public sealed class AssetFolder(string folder) : IAssetSource
{
    public string Name => folder;

    public bool Has(string file) => SafeNames.IsInside(file) && File.Exists(Path.Combine(folder, file));

    public byte[]? Read(string file) => Has(file) ? File.ReadAllBytes(Path.Combine(folder, file)) : null;
}
