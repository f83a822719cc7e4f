using System.Text;

namespace Duskroll.Core.Unused.Saves;

/// <summary>A versioned tree of values. As a file it has a checksum, may be enciphered, and keeps its predecessor as a backup.</summary>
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

    /// <summary>The caller's to choose and to heed.</summary>
    public int Version { get; private set; } = version;

    /// <summary>An empty document for no data.</summary>
    public static SaveDocument FromRawBytes(byte[]? data)
    {
        var document = new SaveDocument();
        if (data is not { Length: > 0 })
            return document;
        using var reader = new BinaryReader(new MemoryStream(data), Encoding.UTF8);
        document.ReadBinary(reader);
        return document;
    }

    /// <summary>The version and the tree alone.</summary>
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

    /// <summary>Adds what is read to the tree that is there.</summary>
    public void ReadBinary(BinaryReader reader)
    {
        Version = reader.ReadInt32();
        Root.ReadBinary(reader, new KeyStore());
    }
}
