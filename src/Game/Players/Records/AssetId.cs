namespace Duskroll.Players.Records;

/// <summary>An object inside an asset bundle.</summary>
public sealed class AssetId
{
    public string? guid;
    public int fileId;
}
