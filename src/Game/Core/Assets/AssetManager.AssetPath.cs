namespace Duskroll.Core.Assets;

public sealed partial class AssetManager
{
    /// <summary>Where an asset lives: in a bundle, or in the application itself.</summary>
    public sealed record AssetPath(AssetBundleState? AssetBundleState, string AssetName, int FileIdIndex)
    {
        public override string ToString() =>
            $"AssetPath [AssetBundleState={AssetBundleState?.Name}, AssetName={AssetName}, FileIdIndex={FileIdIndex}]";
    }
}
