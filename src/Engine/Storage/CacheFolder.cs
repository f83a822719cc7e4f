namespace Duskroll.Engine.Storage;

/// <summary>Where a run keeps files that it can get again. Without a folder of its own they last as long as the run.</summary>
public sealed class CacheFolder : IDisposable
{
    private readonly bool _isTemporary;

    public CacheFolder() => (Path, _isTemporary) = (Directory.CreateTempSubdirectory("duskroll").FullName, true);

    public CacheFolder(string path) => Path = Directory.CreateDirectory(path).FullName;

    public string Path { get; }

    public void Dispose()
    {
        if (_isTemporary)
            Directory.Delete(Path, recursive: true);
    }
}
