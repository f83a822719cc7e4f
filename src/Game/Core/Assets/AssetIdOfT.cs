namespace Duskroll.Core.Assets;

/// <summary>An asset id with the asset's type.</summary>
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
