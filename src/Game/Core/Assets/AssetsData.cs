namespace Duskroll.Core.Assets;

/// A catalogue: every bundle that can be had, and what is in it.
public sealed partial class AssetsData
{
    private string _internalHash = "";
    private List<AssetBundleInfo> _assetBundlesInfos = [];

    public AssetsData()
    {
    }

    public AssetsData(string internalHash, IEnumerable<AssetBundleInfo> bundles) => (_internalHash, _assetBundlesInfos) = (internalHash, [.. bundles]);

    public static string DefaultName => nameof(AssetsData);

    /// What the content build calls this state of the content.
    public string InternalHash => _internalHash;

    /// The dependencies of a bundle are places in this list.
    public IReadOnlyList<AssetBundleInfo> AssetBundlesInfos => _assetBundlesInfos;
}
