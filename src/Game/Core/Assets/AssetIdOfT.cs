namespace Duskroll.Core.Assets;

/// An identifier that tells what kind of asset comes back from loading it.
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
