using Duskroll.Engine.Assets;

namespace Duskroll.Core.Assets.Unused;

/// <summary>Loads one or all assets of an open bundle, by type.</summary>
public class AssetBundleLoadAssetTask<TAsset> : AssetLoadTask<TAsset> where TAsset : class
{
    public AssetBundleLoadAssetTask(AssetLoad request) : base(request)
    {
    }

    public AssetBundleLoadAssetTask(Bundle bundle) : base(Host.Current.Get<AssetStore>().LoadAllFrom(bundle, typeof(TAsset)))
    {
    }

    public AssetBundleLoadAssetTask(
        Bundle bundle, string name) : base(Host.Current.Get<AssetStore>().LoadFrom(bundle, name, typeof(TAsset)))
    {
    }

    public override TAsset? Asset => Operation.Asset as TAsset;

    /// <summary>Whether <see cref="AllAssets"/> includes the objects inside the loaded ones.</summary>
    public bool HasSubAssets { get; init; }

    public IReadOnlyList<object> AllAssets => HasSubAssets ? [.. AssetManager.SubObjects(Operation.AllAssets)] : Operation.AllAssets;

    /// <summary>Throws when an asset has another type.</summary>
    public TAsset[] AllAssetsCast => [.. AllAssets.Cast<TAsset>()];

    public static explicit operator TAsset[](AssetBundleLoadAssetTask<TAsset> task) => task.AllAssetsCast;
}
