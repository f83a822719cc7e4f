/*
 * Loads a built-in asset by path through the host's asset store, or wraps a given load. Asset is
 * null when the loaded object isn't a TAsset.
 */
using Duskroll.Engine.Assets;

namespace Duskroll.Core.Assets.Unused;

/// <summary>Loads a built-in asset of a known type.</summary>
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
