/*
 * Requests assets from a bundle through the host's store and exposes the results of that
 * operation. Without a name, all assets are requested; with a name, just that one.
 */
using Duskroll.Engine.Assets;

namespace Duskroll.Core.Assets.Unused;

/// <summary>Loads one or all assets of an open bundle.</summary>
public class AssetBundleLoadAssetTask : AssetLoadTask
{
    public AssetBundleLoadAssetTask(AssetLoad request) : base(request)
    {
    }

    /// <summary>
    /// Without a type, object is requested, which doesn't narrow the choice.
    /// </summary>
    public AssetBundleLoadAssetTask(Bundle bundle, Type? type = null)
        : base(Host.Current.Get<AssetStore>().LoadAllFrom(bundle, type ?? typeof(object)))
    {
    }

    public AssetBundleLoadAssetTask(Bundle bundle, string name, Type? type = null)
        : base(Host.Current.Get<AssetStore>().LoadFrom(bundle, name, type ?? typeof(object)))
    {
    }

    /// <summary>Whether <see cref="AllAssets"/> includes the objects inside the loaded ones.</summary>
    public bool HasSubAssets { get; init; }

    /// <summary>
    /// With sub-assets, a new list is built on each read, so keep the result when using it
    /// repeatedly.
    /// </summary>
    public IReadOnlyList<object> AllAssets => HasSubAssets ? [.. AssetManager.SubObjects(Operation.AllAssets)] : Operation.AllAssets;

    public static explicit operator object[](AssetBundleLoadAssetTask task) => [.. task.AllAssets];

    protected override object? GetAsset() => Operation.Asset;
}
