/*
 * Stores a document as four tag bytes, a checksum, an encryption flag and the body. Saving writes
 * a temporary file, turns the current file into the backup and then moves the new one into place.
 * Loading turns to the backup when the main file is missing or rejected by the header and checksum
 * tests. The checksum covers the body as stored, after encryption, and is XORed with the first
 * four bytes of the key.
 */
using System.Buffers.Binary;
using System.Text;

namespace Duskroll.Core.Unused.Saves;

public sealed partial class SaveDocument
{
    public const string BackupExtension = ".bkp";

    private const string Extension = ".bin";
    private const string TemporaryExtension = ".tmp";
    /// <summary>
    /// The checksum comes right after the four tag bytes.
    /// </summary>
    private const int CheckValueOffset = 4;

    public static ReadOnlySpan<byte> BinaryTag => "FSD1"u8;

    /// <summary>Loads a document or its backup. Returns null when both are missing or damaged.</summary>
    public static SaveDocument? Load(string savePath, byte[]? encryptionKey = null) => LoadFromBinary(savePath + Extension, encryptionKey);

    public static SaveDocument? LoadFromBinary(string path, byte[]? encryptionKey)
    {
        try
        {
            // Ends the recursion: "game.bin" leads to "game.bin.bkp", which is opened directly,
            // and if that is missing, the exception ends in the catch below.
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
            Log.Error($"Loading a save document failed: {e.Message}");
            return null;
        }
    }

    /// <summary>Returns null when the data aren't a document, the checksum is wrong, or the key for an encrypted document is
    /// missing.</summary>
    public static SaveDocument? LoadFromBinary(Stream stream, byte[]? encryptionKey)
    {
        using var header = new BinaryReader(stream, Encoding.UTF8, leaveOpen: true);
        if (!header.ReadBytes(BinaryTag.Length).AsSpan().SequenceEqual(BinaryTag))
            return null;
        var checkValue = header.ReadUInt32();
        // A missing key for an encrypted document becomes an empty array, since null stands for an
        // unencrypted one. Without the flag a given key is ignored.
        var key = header.ReadByte() == 1 ? encryptionKey ?? [] : null;
        // An empty key must be ruled out before KeyWord, which would throw. A key with a different
        // start fails here, before any value is read. GetCrc restores the position, so the body
        // can be read afterwards.
        if (key is { Length: 0 } || SaveStream.GetCrc(stream) != (checkValue ^ KeyWord(key)))
            return null;
        using var body = new BinaryReader(new SaveStream(stream, key), Encoding.UTF8);
        var document = new SaveDocument();
        document.ReadBinary(body);
        return document;
    }

    /// <summary>
    /// Looks at the main file only, not at the backup.
    /// </summary>
    public static DateTime GetCreationDateUtc(string savePath, DateTime defaultDate) =>
        File.Exists(savePath + Extension) ? File.GetCreationTimeUtc(savePath + Extension) : defaultDate;

    /// <summary>Returns whether saving has succeeded. After a failure the previous document is still there.</summary>
    public bool Save(string savePath, byte[]? encryptionKey = null) => SaveToBinary(savePath + Extension, encryptionKey);

    public bool SaveToBinary(string path, byte[]? encryptionKey)
    {
        try
        {
            using (var stream = File.Create(path + TemporaryExtension))
                SaveToBinary(stream, encryptionKey);
            // A damaged document must not replace a good backup.
            if (File.Exists(path) && (!File.Exists(path + BackupExtension) || IsWhole(path, encryptionKey)))
                File.Move(path, path + BackupExtension, overwrite: true);
            // If the process ends between the two moves, the main file is missing, and loading
            // finds the backup.
            File.Move(path + TemporaryExtension, path, overwrite: true);
            return true;
        }
        catch (Exception e)
        {
            Log.Error($"Saving a document failed: {e.Message}");
            return false;
        }
    }

    public bool SaveToBinary(Stream stream, byte[]? encryptionKey)
    {
        // Comes before the first write, so a key that is too short throws while the stream is
        // still untouched.
        var keyWord = KeyWord(encryptionKey);
        // The four zeros reserve room for the checksum, which is known only after the body. It is
        // filled in at an offset from the stream's beginning, so the stream must be seekable and
        // the header must start at 0.
        stream.Write([.. BinaryTag, 0, 0, 0, 0, (byte)(encryptionKey == null ? 0 : 1)]);
        using var body = new SaveStream(stream, encryptionKey);
        using (var writer = new BinaryWriter(body, Encoding.UTF8, leaveOpen: true))
            WriteBinary(writer);
        Span<byte> checkValue = stackalloc byte[sizeof(uint)];
        BinaryPrimitives.WriteUInt32LittleEndian(checkValue, body.Crc ^ keyWord);
        // Goes to the underlying stream, not through body, so the checksum is neither encrypted
        // nor counted in itself.
        stream.Seek(CheckValueOffset, SeekOrigin.Begin);
        stream.Write(checkValue);
        return true;
    }

    /// <summary>
    /// Loads the whole document as a test, and takes exceptions as damage. A file whose key starts
    /// differently fails too, so the backup isn't replaced by it.
    /// </summary>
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

    /// <summary>
    /// Without a key the result is 0, and the XOR leaves the checksum unchanged. A key needs at
    /// least four bytes, or this throws.
    /// </summary>
    private static uint KeyWord(byte[]? key) => key == null ? 0 : BinaryPrimitives.ReadUInt32LittleEndian(key);
}
