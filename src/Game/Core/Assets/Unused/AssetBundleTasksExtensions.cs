/*
 * Offers the constructors of the two bundle load tasks as extension methods on a bundle. Each call
 * creates a new task, untyped or typed, for one named asset or for all of them.
 */
using Duskroll.Engine.Assets;

namespace Duskroll.Core.Assets.Unused;

/// <summary>Creates load tasks for a bundle's assets.</summary>
public static class AssetBundleTasksExtensions
{
    public static AssetBundleLoadAssetTask LoadAssetTask(this Bundle bundle, string name, Type? type = null) => new(bundle, name, type);

    public static AssetBundleLoadAssetTask<TAsset> LoadAssetTask<TAsset>(this Bundle bundle, string name)
        where TAsset : class => new(bundle, name);

    /// <summary>Loads an asset together with the objects inside it.</summary>
    public static AssetBundleLoadAssetTask LoadAssetWithSubAssetsTask(this Bundle bundle, string name, Type? type = null) =>
        new(bundle, name, type) { HasSubAssets = true };

    /// <summary>
    /// Makes the same request as LoadAssetTask; the flag only changes what AllAssets returns. It is
    /// init-only, so it must be set here, at creation.
    /// </summary>
    public static AssetBundleLoadAssetTask<TAsset> LoadAssetWithSubAssetsTask<TAsset>(this Bundle bundle, string name)
        where TAsset : class => new(bundle, name) { HasSubAssets = true };

    public static AssetBundleLoadAssetTask LoadAllAssetsTask(this Bundle bundle, Type? type = null) => new(bundle, type);

    /// <summary>Loads all assets, whatever their type.</summary>
    public static AssetBundleLoadAssetTask LoadAllAssetsTask<TAsset>(this Bundle bundle) => new(bundle);
}
