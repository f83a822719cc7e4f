namespace Duskroll.Players.Records;

/// An object inside an asset bundle.
public sealed class AssetId
{
    public string? guid;
    public int fileId;
}
