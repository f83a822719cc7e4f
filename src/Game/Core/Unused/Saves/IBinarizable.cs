namespace Duskroll.Core.Unused.Saves;

/// <summary>Serializes itself in the binary save format. One <see cref="KeyStore"/> is shared by a whole document.</summary>
public interface IBinarizable
{
    void WriteBinary(BinaryWriter writer, KeyStore keyStore);

    void ReadBinary(BinaryReader reader, KeyStore keyStore);
}
