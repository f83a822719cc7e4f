/*
 * Reads the JSON list of installed content and answers whether a given bundle version is part of
 * it. The asset manager maps the listed assets at its start, and bundles are looked up by name and
 * hash together.
 */
using Duskroll.Engine.Assets;

namespace Duskroll.Core.Assets;

/// <summary>List of the assets and bundles that are installed with the application.</summary>
public sealed class BuildAssetsData
{
    private List<AssetBundleInfo> _streamingAssetBundles = [];
    private List<AssetsData.AssetBundleInfo.AssetInfo> _assets = [];

    public static string DefaultName => nameof(BuildAssetsData);

    public IReadOnlyList<AssetsData.AssetBundleInfo.AssetInfo> AssetsInfos => _assets;

    /// <summary>
    /// Returns null when the store has no such text, so callers must handle a missing list.
    /// </summary>
    public static BuildAssetsData? LoadFromResources() =>
        Host.Current.Get<AssetStore>().ReadText($"{DefaultName}.json") is { } json ? Json.ReadStored<BuildAssetsData>(json) : null;

    /// <summary>True when this version of the bundle is installed.</summary>
    public bool IsStreamingAssetBundle(string name, string? hash) => _streamingAssetBundles.Exists(b => b.Name == name && b.Hash == hash);

    /// <summary>
    /// Smaller than the catalogue's class of the same name: name and hash are enough to recognise
    /// an installed version.
    /// </summary>
    public sealed class AssetBundleInfo
    {
        private string _name = "";
        private string _hash = "";

        public AssetBundleInfo()
        {
        }

        public AssetBundleInfo(string name, string hash) => (_name, _hash) = (name, hash);

        public string Name => _name;

        public string Hash => _hash;
    }
}
