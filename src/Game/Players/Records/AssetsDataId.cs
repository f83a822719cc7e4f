namespace Duskroll.Players.Records;

/// <summary>Identifies a catalogue of asset bundles.</summary>
public sealed class AssetsDataId
{
    public string? hash;
    public uint crc;
}
