namespace Duskroll.Core.Assets;

/// <summary>A catalogue: every bundle that can be had, and what is in it.</summary>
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

    /// <summary>What the content build calls this state of the content.</summary>
    [Unused]
    public string InternalHash => _internalHash;

    /// <summary>The dependencies of a bundle are places in this list.</summary>
    public IReadOnlyList<AssetBundleInfo> AssetBundlesInfos => _assetBundlesInfos;
}
