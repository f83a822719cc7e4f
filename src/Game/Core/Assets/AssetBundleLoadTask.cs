using Duskroll.Engine.Assets;

namespace Duskroll.Core.Assets;

/// <summary>Opens a bundle; with a checksum only that very bundle.</summary>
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

    /// <summary>None when it could not be opened.</summary>
    public Bundle? AssetBundle => Operation.Bundle;
}
