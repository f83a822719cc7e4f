using Duskroll.Engine.Assets;

namespace Duskroll.Core.Assets;

/// <summary>Opens a bundle. With a checksum, any other content is refused.</summary>
public class AssetBundleLoadTask : AsyncOperationTask<BundleOpening>
{
    public AssetBundleLoadTask(BundleOpening request) : base(request)
    {
    }

    public AssetBundleLoadTask(string path, uint crc = 0) : base(new BundleOpening(path, crc))
    {
    }

    public AssetBundleLoadTask(byte[] bytes, uint crc = 0) : base(new BundleOpening(bytes, crc))
    {
    }

    /// <summary>Null when the bundle could not be opened.</summary>
    public Bundle? AssetBundle => Operation.Bundle;
}
