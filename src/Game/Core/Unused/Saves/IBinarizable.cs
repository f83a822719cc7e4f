namespace Duskroll.Core.Unused.Saves;

/// <summary>What writes itself in the compact binary form of saves. The key store is that of the whole run of writing or reading.</summary>
public interface IBinarizable
{
    void WriteBinary(BinaryWriter writer, KeyStore keyStore);

    void ReadBinary(BinaryReader reader, KeyStore keyStore);
}
