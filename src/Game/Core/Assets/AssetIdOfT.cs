namespace Duskroll.Core.Assets;

/// <summary>An identifier that tells what kind of asset comes back from loading it.</summary>
public class AssetId<T> : AssetId
{
    public AssetId()
    {
    }

    public AssetId(string? guid, int fileId)
        : base(guid, fileId)
    {
    }
}
