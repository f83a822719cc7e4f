using System.Text;

namespace Duskroll.Core.Unused.Saves;

/// <summary>A versioned tree of values. Files have a checksum, can be encrypted, and keep the previous version as a backup.</summary>
public sealed partial class SaveDocument(int version, SaveObject root)
{
    public const int UndefinedVersion = 0;

    public SaveDocument() : this(UndefinedVersion)
    {
    }

    public SaveDocument(int version) : this(version, new SaveObject())
    {
    }

    public SaveDocument(SaveObject root) : this(UndefinedVersion, root)
    {
    }

    public SaveObject Root { get; } = root;

    /// <summary>Version of the content, defined and checked by the caller.</summary>
    public int Version { get; private set; } = version;

    /// <summary>Returns an empty document when there are no data.</summary>
    public static SaveDocument FromRawBytes(byte[]? data)
    {
        var document = new SaveDocument();
        if (data is not { Length: > 0 })
            return document;
        using var reader = new BinaryReader(new MemoryStream(data), Encoding.UTF8);
        document.ReadBinary(reader);
        return document;
    }

    /// <summary>Serializes the version and the values, without checksum and encryption.</summary>
    public byte[] ToRawBytes()
    {
        using var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream, Encoding.UTF8);
        WriteBinary(writer);
        return stream.ToArray();
    }

    public void WriteBinary(BinaryWriter writer)
    {
        writer.Write(Version);
        Root.WriteBinary(writer, new KeyStore());
    }

    /// <summary>Reads values into the existing tree.</summary>
    public void ReadBinary(BinaryReader reader)
    {
        Version = reader.ReadInt32();
        Root.ReadBinary(reader, new KeyStore());
    }
}
