namespace Duskroll.Engine.Storage;

/// <summary>Folder for files that can be downloaded or created again. By default a temporary one, which is deleted at the end of the
/// run.</summary>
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
