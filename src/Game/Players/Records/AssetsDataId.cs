namespace Duskroll.Players.Records;

/// <summary>The identity of an asset catalogue.</summary>
public sealed class AssetsDataId
{
    public string? hash;
    public uint crc;
}
