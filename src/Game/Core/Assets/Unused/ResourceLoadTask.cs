using Duskroll.Engine.Assets;

namespace Duskroll.Core.Assets.Unused;

/// <summary>Loads an asset that is built into the application.</summary>
public class ResourceLoadTask : AssetLoadTask
{
    public ResourceLoadTask(AssetLoad request) : base(request)
    {
    }

    public ResourceLoadTask(string path, Type? type = null)
        : base(Host.Current.Get<AssetStore>().LoadAt(path, type ?? typeof(object)))
    {
    }

    protected override object? GetAsset() => Operation.Asset;
}
