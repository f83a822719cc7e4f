using System.Threading;

namespace Duskroll.Engine.Assets;

/// Downloaded bundles, kept on disk by name and version. When they take more room than allowed, those go first that were
/// not used for the longest time. It can be asked from any thread.
public sealed class BundleCache : IDisposable
{
    private const string Unfinished = ".part";

    private readonly Lock _lock = new();
    private readonly string _folder;
    private readonly TimeProvider _time;
    private readonly bool _isTemporary;
    private long _limit = long.MaxValue;
    private int _downloads;

    /// A cache that lasts as long as the run.
    public BundleCache() : this(Directory.CreateTempSubdirectory("bundles").FullName, Host.Current.Clock.Source) => _isTemporary = true;

    public BundleCache(string folder, TimeProvider time)
    {
        (_folder, _time) = (folder, time);
        Directory.CreateDirectory(folder);
        foreach (var rest in Directory.GetFiles(folder, "*" + Unfinished))
            File.Delete(rest);
    }

    /// The most bytes that it may take; the bundle that came last stays in any case.
    public long Limit
    {
        get => _limit;
        set
        {
            _limit = value;
            MakeRoom();
        }
    }

    public long Size => Files().Sum(f => f.Length);

    public bool Has(string name, string version) => File.Exists(PathOf(name, version));

    /// Has it kept longer than what is not used.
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

    /// Opens a kept bundle; a damaged one is forgotten.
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

    /// Where a download may be written.
    internal string NewFile() => Path.Combine(_folder, Interlocked.Increment(ref _downloads) + Unfinished);

    /// Takes over a download that is whole.
    internal void Keep(string file, string name, string version)
    {
        lock (_lock)
            File.Move(file, PathOf(name, version), overwrite: true);
        MarkUsed(name, version);
        MakeRoom();
    }

    /// What an address and the name of a file have in common is their last part.
    private string PathOf(string name, string version) =>
        Path.Combine(_folder, $"{Uri.EscapeDataString(name[(name.LastIndexOf('/') + 1)..])}_{Uri.EscapeDataString(version)}");

    private FileInfo[] Files() => [.. new DirectoryInfo(_folder).GetFiles().Where(f => f.Extension != Unfinished).OrderByDescending(f => f.LastWriteTimeUtc)];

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
