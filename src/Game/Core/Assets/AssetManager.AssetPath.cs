namespace Duskroll.Core.Assets;

public sealed partial class AssetManager
{
    /// <summary>Location of an asset: in a bundle, or built into the application when the bundle is null.</summary>
    public sealed record AssetPath(AssetBundleState? AssetBundleState, string AssetName, int FileIdIndex)
    {
        public override string ToString() =>
            $"AssetPath [AssetBundleState={AssetBundleState?.Name}, AssetName={AssetName}, FileIdIndex={FileIdIndex}]";
    }
}
