using System.Threading;

namespace Duskroll.Engine.Assets;

/// <summary>Downloaded bundles, kept on disk by name and version. When they take more room than allowed, those go first that were
/// not used for the longest time. It can be asked from any thread.</summary>
public sealed class BundleCache : IDisposable
{
    private const string Unfinished = ".part";

    private readonly Lock _lock = new();
    private readonly string _folder;
    private readonly TimeProvider _time;
    private readonly bool _isTemporary;
    private long _limit = long.MaxValue;
    private int _downloads;

    /// <summary>A cache that lasts as long as the run.</summary>
    public BundleCache() : this(Directory.CreateTempSubdirectory("bundles").FullName, Host.Current.Clock.Source) => _isTemporary = true;

    public BundleCache(string folder, TimeProvider time)
    {
        (_folder, _time) = (folder, time);
        Directory.CreateDirectory(folder);
        foreach (var rest in Directory.GetFiles(folder, "*" + Unfinished))
            File.Delete(rest);
    }

    /// <summary>The most bytes that it may take; the bundle that came last stays in any case.</summary>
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

    /// <summary>Has it kept longer than what is not used.</summary>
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

    /// <summary>Opens a kept bundle; a damaged one is forgotten.</summary>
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

    /// <summary>Where a download may be written.</summary>
    internal string NewFile() => Path.Combine(_folder, Interlocked.Increment(ref _downloads) + Unfinished);

    /// <summary>Takes over a download that is whole.</summary>
    internal void Keep(string file, string name, string version)
    {
        lock (_lock)
            File.Move(file, PathOf(name, version), overwrite: true);
        MarkUsed(name, version);
        MakeRoom();
    }

    /// <summary>What an address and the name of a file have in common is their last part.</summary>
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
