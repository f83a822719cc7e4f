using System.Threading;

namespace Duskroll.Engine.Assets;

/// <summary>Disk cache of downloaded bundles, by name and version. Evicts the least recently used ones when it exceeds its limit.
/// Thread-safe.</summary>
public sealed class BundleCache : IDisposable
{
    private const string Unfinished = ".part";

    private readonly Lock _lock = new();
    private readonly string _folder;
    private readonly TimeProvider _time;
    private readonly bool _isTemporary;
    private long _limit = long.MaxValue;
    private int _downloads;

    /// <summary>Creates a temporary cache that is deleted at the end of the run.</summary>
    public BundleCache() : this(Directory.CreateTempSubdirectory("bundles").FullName, Host.Current.Clock.Source) => _isTemporary = true;

    public BundleCache(string folder, TimeProvider time)
    {
        (_folder, _time) = (folder, time);
        Directory.CreateDirectory(folder);
        foreach (var rest in Directory.GetFiles(folder, "*" + Unfinished))
            File.Delete(rest);
    }

    /// <summary>Maximum size in bytes. The newest bundle is kept even if it alone exceeds it.</summary>
    public long Limit
    {
        get => _limit;
        set
        {
            _limit = value;
            MakeRoom();
        }
    }

    [ForTests]
    public long Size => Files().Sum(f => f.Length);

    public bool Has(string name, string version) => File.Exists(PathOf(name, version));

    /// <summary>Marks a bundle as recently used.</summary>
    public void MarkUsed(string name, string version)
    {
        lock (_lock)
        {
            if (Has(name, version))
                File.SetLastWriteTimeUtc(PathOf(name, version), _time.GetUtcNow().UtcDateTime);
        }
    }

    public void Dispose()
    {
        if (_isTemporary)
            Directory.Delete(_folder, recursive: true);
    }

    /// <summary>Opens a cached bundle; deletes it and returns null when it is damaged.</summary>
    internal Bundle? Open(string name, string version, uint crc)
    {
        if (!Has(name, version))
            return null;
        MarkUsed(name, version);
        if (Bundle.Open(PathOf(name, version), crc) is { } bundle)
            return bundle;
        File.Delete(PathOf(name, version));
        return null;
    }

    /// <summary>A new file name for a download in progress.</summary>
    internal string NewFile() => Path.Combine(_folder, Interlocked.Increment(ref _downloads) + Unfinished);

    /// <summary>Adds a completed download to the cache.</summary>
    internal void Keep(string file, string name, string version)
    {
        lock (_lock)
            File.Move(file, PathOf(name, version), overwrite: true);
        MarkUsed(name, version);
        MakeRoom();
    }

    /// <summary>Only the last part of an address counts, so that a bundle is found from any server.</summary>
    private string PathOf(string name, string version) =>
        Path.Combine(_folder, $"{Uri.EscapeDataString(name[(name.LastIndexOf('/') + 1)..])}_{Uri.EscapeDataString(version)}");

    private FileInfo[] Files() =>
        [.. new DirectoryInfo(_folder).GetFiles().Where(f => f.Extension != Unfinished).OrderByDescending(f => f.LastWriteTimeUtc)];

    private void MakeRoom()
    {
        lock (_lock)
        {
            var size = 0L;
            foreach (var file in Files())
            {
                size += file.Length;
                if (size > _limit && size > file.Length)
                    file.Delete();
            }
        }
    }
}
