using System.IO.Compression;
using System.IO.Hashing;
using System.Security.Cryptography;
using System.Text.Json;

namespace Duskroll.Engine.Assets;

/// <summary>An archive of content files, with a list of the templates and scenes that it unlocks. Identified by a hash and a checksum of
/// its bytes.</summary>
public sealed class Bundle : IAssetSource, IDisposable
{
    internal const string ManifestFile = "manifest.json";

    // Upper limit for memory reserved by an entry's announced length, which can't be trusted.
    private const int MaxReserved = 1 << 20;

    // All entries get the same date, so that the same files always produce the same bytes.
    private static readonly DateTimeOffset _noDate = new(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);

    private readonly ZipArchive _files;

    private Bundle(ZipArchive files)
    {
        _files = files;
        using var manifest = (files.GetEntry(ManifestFile) ?? throw new InvalidDataException("it has no manifest")).Open();
        using var text = new StreamReader(manifest);
        Manifest = Json.Read<BundleManifest>(text.ReadToEnd()) ?? throw new InvalidDataException("its manifest is empty");
    }

    public BundleManifest Manifest { get; }

    public string Name => Manifest.name;

    public bool IsOpen { get; private set; } = true;

    /// <summary>Names of the files in the bundle.</summary>
    [Unused]
    public IEnumerable<string> Files
    {
        get
        {
            lock (_files)
                return !IsOpen ? [] : [.. _files.Entries.Select(e => e.FullName).Where(n => n != ManifestFile)];
        }
    }

    /// <summary>Opens a bundle file. Logs the reason and returns null when it is missing, damaged, or has another checksum or
    /// hash.</summary>
    public static Bundle? Open(string path, uint crc = 0, string? hash = null) =>
        Open(
            () => new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.Read | FileShare.Delete),
            Path.GetFileName(path), crc, hash);

    [Unused]
    public static Bundle? Open(byte[] content, uint crc = 0) =>
        Open(() => new MemoryStream(content, writable: false), "in memory", crc, null);

    private static Bundle? Open(Func<Stream> open, string name, uint crc, string? hash)
    {
        Stream? file = null;
        try
        {
            file = open();
            if ((crc != 0 || hash != null) && Measure(file) is var found
                && ((crc != 0 && crc != found.Crc) || (hash ?? found.Hash) != found.Hash))
                throw new InvalidDataException("its checksum is wrong");
            file.Position = 0;
            return new Bundle(new ZipArchive(file, ZipArchiveMode.Read));
        }
        catch (Exception e) when (e is IOException or InvalidDataException or UnauthorizedAccessException or JsonException
            or InvalidCastException)
        {
            file?.Dispose();
            Log.Warning($"The bundle {name} can't be opened: {e.Message}");
            return null;
        }
    }

    /// <summary>Writes a bundle with the given files, by name.</summary>
    public static void Write(Stream target, BundleManifest manifest, IEnumerable<KeyValuePair<string, byte[]>> files)
    {
        using var archive = new ZipArchive(target, ZipArchiveMode.Create, leaveOpen: true);
        Add(ManifestFile, System.Text.Encoding.UTF8.GetBytes(Json.Text(manifest)));
        foreach (var (name, content) in files.OrderBy(f => f.Key, StringComparer.Ordinal))
            Add(name, content);

        void Add(string name, byte[] content)
        {
            var entry = archive.CreateEntry(name, CompressionLevel.Optimal);
            entry.LastWriteTime = _noDate;
            using var stream = entry.Open();
            stream.Write(content);
        }
    }

    /// <summary>Computes the hash (128 bits as 32 hexadecimal digits) and checksum that identify a bundle file.</summary>
    public static (string Hash, uint Crc) Measure(Stream file)
    {
        var crc = new Crc32();
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        var buffer = new byte[81920];
        for (int count; (count = file.Read(buffer)) > 0;)
        {
            crc.Append(buffer.AsSpan(0, count));
            hash.AppendData(buffer, 0, count);
        }
        return (Convert.ToHexStringLower(hash.GetHashAndReset().AsSpan(0, 16)), crc.GetCurrentHashAsUInt32());
    }

    public bool Has(string file)
    {
        lock (_files)
            return IsOpen && _files.GetEntry(file) != null;
    }

    public byte[]? Read(string file)
    {
        lock (_files)
        {
            if (!IsOpen || _files.GetEntry(file) is not { } entry)
                return null;
            using var stream = entry.Open();
            using var content = new MemoryStream((int)Math.Clamp(entry.Length, 0, MaxReserved));
            stream.CopyTo(content);
            return content.ToArray();
        }
    }

    public void Dispose()
    {
        lock (_files)
        {
            IsOpen = false;
            _files.Dispose();
        }
    }
}
