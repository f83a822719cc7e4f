using Duskroll.Engine.Assets;

namespace Duskroll.Core.Assets;

/// The same for an asset of a known class.
public class ResourceLoadTask<TAsset> : AssetLoadTask<TAsset> where TAsset : class
{
    public ResourceLoadTask(AssetLoad request) : base(request)
    {
    }

    public ResourceLoadTask(string path) : base(Host.Current.Get<AssetStore>().LoadAt(path, typeof(TAsset)))
    {
    }

    public override TAsset? Asset => Operation.Asset as TAsset;
}
