using System.Buffers.Binary;
using System.Text;

namespace Duskroll.Core.Unused.Saves;

public sealed partial class SaveDocument
{
    public const string BackupExtension = ".bkp";

    private const string Extension = ".bin";
    private const string TemporaryExtension = ".tmp";
    private const int CheckValueOffset = 4;

    public static ReadOnlySpan<byte> BinaryTag => "FSD1"u8;

    /// <summary>The document of a save path, or else its backup, or none.</summary>
    public static SaveDocument? Load(string savePath, byte[]? encryptionKey = null) => LoadFromBinary(savePath + Extension, encryptionKey);

    public static SaveDocument? LoadFromBinary(string path, byte[]? encryptionKey)
    {
        try
        {
            var isBackup = Path.GetExtension(path) == BackupExtension;
            if (!isBackup && !File.Exists(path))
                return LoadFromBinary(path + BackupExtension, encryptionKey);
            SaveDocument? document;
            using (var stream = File.OpenRead(path))
                document = LoadFromBinary(stream, encryptionKey);
            return document ?? (isBackup ? null : LoadFromBinary(path + BackupExtension, encryptionKey));
        }
        catch (Exception e)
        {
            Log.Error($"The saved game can't be read: {e.Message}");
            return null;
        }
    }

    /// <summary>None when this is no document, when its checksum is wrong, or when it is enciphered and there is no key.</summary>
    public static SaveDocument? LoadFromBinary(Stream stream, byte[]? encryptionKey)
    {
        using var header = new BinaryReader(stream, Encoding.UTF8, leaveOpen: true);
        if (!header.ReadBytes(BinaryTag.Length).AsSpan().SequenceEqual(BinaryTag))
            return null;
        var checkValue = header.ReadUInt32();
        var key = header.ReadByte() == 1 ? encryptionKey ?? [] : null;
        if (key is { Length: 0 } || SaveStream.GetCrc(stream) != (checkValue ^ KeyWord(key)))
            return null;
        using var body = new BinaryReader(new SaveStream(stream, key), Encoding.UTF8);
        var document = new SaveDocument();
        document.ReadBinary(body);
        return document;
    }

    public static DateTime GetCreationDateUtc(string savePath, DateTime defaultDate) =>
        File.Exists(savePath + Extension) ? File.GetCreationTimeUtc(savePath + Extension) : defaultDate;

    /// <summary>Answers whether it worked; a failure leaves the former document as it was.</summary>
    public bool Save(string savePath, byte[]? encryptionKey = null) => SaveToBinary(savePath + Extension, encryptionKey);

    public bool SaveToBinary(string path, byte[]? encryptionKey)
    {
        try
        {
            using (var stream = File.Create(path + TemporaryExtension))
                SaveToBinary(stream, encryptionKey);
            // A damaged document must not take the place of a good backup.
            if (File.Exists(path) && (!File.Exists(path + BackupExtension) || IsWhole(path, encryptionKey)))
                File.Move(path, path + BackupExtension, overwrite: true);
            File.Move(path + TemporaryExtension, path, overwrite: true);
            return true;
        }
        catch (Exception e)
        {
            Log.Error($"The game can't be saved: {e.Message}");
            return false;
        }
    }

    public bool SaveToBinary(Stream stream, byte[]? encryptionKey)
    {
        var keyWord = KeyWord(encryptionKey);
        stream.Write([.. BinaryTag, 0, 0, 0, 0, (byte)(encryptionKey == null ? 0 : 1)]);
        using var body = new SaveStream(stream, encryptionKey);
        using (var writer = new BinaryWriter(body, Encoding.UTF8, leaveOpen: true))
            WriteBinary(writer);
        Span<byte> checkValue = stackalloc byte[sizeof(uint)];
        BinaryPrimitives.WriteUInt32LittleEndian(checkValue, body.Crc ^ keyWord);
        stream.Seek(CheckValueOffset, SeekOrigin.Begin);
        stream.Write(checkValue);
        return true;
    }

    private static bool IsWhole(string path, byte[]? encryptionKey)
    {
        try
        {
            using var stream = File.OpenRead(path);
            return LoadFromBinary(stream, encryptionKey) != null;
        }
        catch (Exception)
        {
            return false;
        }
    }

    private static uint KeyWord(byte[]? key) => key == null ? 0 : BinaryPrimitives.ReadUInt32LittleEndian(key);
}
