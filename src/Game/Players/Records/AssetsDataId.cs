namespace Duskroll.Players.Records;

/// The identity of an asset catalogue.
public sealed class AssetsDataId
{
    public string? hash;
    public uint crc;
}
