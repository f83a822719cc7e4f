namespace Duskroll.Core.Assets;

/// <summary>A catalogue of all available bundles and their contents.</summary>
public sealed partial class AssetsData
{
    private string _internalHash = "";
    private List<AssetBundleInfo> _assetBundlesInfos = [];

    public AssetsData()
    {
    }

    public AssetsData(string internalHash, IEnumerable<AssetBundleInfo> bundles) =>
        (_internalHash, _assetBundlesInfos) = (internalHash, [.. bundles]);

    public static string DefaultName => nameof(AssetsData);

    /// <summary>Hash that the content build gives this version.</summary>
    [Unused]
    public string InternalHash => _internalHash;

    /// <summary>Bundles refer to their dependencies by index in this list.</summary>
    public IReadOnlyList<AssetBundleInfo> AssetBundlesInfos => _assetBundlesInfos;
}
