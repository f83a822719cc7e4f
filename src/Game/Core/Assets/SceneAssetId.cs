namespace Duskroll.Core.Assets;

/// <summary>Identifies a scene.</summary>
public sealed class SceneAssetId : AssetId
{
    private const string AssetsFolder = "Assets/";

    public SceneAssetId()
    {
    }

    public SceneAssetId(string? guid, int fileId)
        : base(guid, fileId)
    {
    }

    /// <summary>Returns the path without a leading "Assets/" and without its extension.</summary>
    [Unused]
    public static string GetSceneNameFromFullPath(string path)
    {
        if (path.StartsWith(AssetsFolder, StringComparison.Ordinal))
            path = path[AssetsFolder.Length..];
        var dot = path.LastIndexOf('.');
        return dot < 0 ? path : path[..dot];
    }
}
