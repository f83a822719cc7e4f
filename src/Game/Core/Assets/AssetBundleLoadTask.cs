using Duskroll.Engine.Assets;

namespace Duskroll.Core.Assets;

/// Opens a bundle; with a checksum only that very bundle.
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

    /// None when it could not be opened.
    public Bundle? AssetBundle => Operation.Bundle;
}
