using System.IO.Pipes;
using System.Security.Cryptography;
using System.Text;
using System.Threading;
using Duskroll.Engine.Assets;

namespace Duskroll.Engine.Storage;

/// <summary>A player's folder with everything that is stored between runs. Locked by one run at a time, since two would overwrite each
/// other's values.</summary>
public sealed class UserFolder : IDisposable
{
    private const string LockFile = "in-use";
    private const string Purpose = "run";
    private const long MinFreeSpace = 16 << 20;

    // Error codes for a locked file on Windows, Linux and macOS.
    private static readonly int[] _heldErrors = [32, 11, 35];

    private readonly FileStream? _lock;
    private readonly CancellationTokenSource _end = new();

    private UserFolder(string path, FileStream? held, string? fault)
    {
        (Path, _lock, Fault) = (path, held, fault);
        FreeSpace = () => MeasureFreeSpace(path);
        if (held != null)
            _ = Listen();
    }

    public string Path { get; }

    /// <summary>Why nothing can be saved; null when the folder works.</summary>
    public string? Fault { get; }

    /// <summary>Returns the free disk space in bytes.</summary>
    public Func<long> FreeSpace { get; set; }

    /// <summary>True when the next write may fail for lack of disk space.</summary>
    public bool IsFull => FreeSpace() < MinFreeSpace;

    /// <summary>True when the folder was deleted during the run.</summary>
    public bool IsDeleted => !Directory.Exists(Path);

    /// <summary>Raised on another thread when the player starts the game again with this folder: the running window should come to the
    /// front.</summary>
    public event Action? SecondStart;

    /// <summary>Path of a program's folder for the signed-in user of the operating system. It may not exist yet.</summary>
    public static string Find(string program) => System.IO.Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), program);

    /// <summary>Opens and locks the folder until it is disposed. Returns null when another run has locked it, after raising that run's
    /// <see cref="SecondStart"/>.</summary>
    public static UserFolder? Lock(string path)
    {
        path = System.IO.Path.GetFullPath(path);
        try
        {
            Directory.CreateDirectory(path);
            var held = new FileStream(System.IO.Path.Combine(path, LockFile), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            return new UserFolder(path, held, null);
        }
        catch (IOException e) when (_heldErrors.Contains(e.HResult & 0xFFFF))
        {
            NotifyOwner(path);
            return null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // The run continues with a temporary folder.
            Log.Warning($"The player folder can't be used, nothing will be saved: {e.Message}");
            return new UserFolder(Directory.CreateTempSubdirectory("run").FullName, null, e.Message);
        }
    }

    /// <summary>Makes a host store its preferences, credentials and caches here. Call it before anything uses them; otherwise they last as
    /// long as the run.</summary>
    public void AddStoresTo(Host host)
    {
        host.Put(this);
        host.Put(new Preferences(System.IO.Path.Combine(Path, "preferences.json")));
        host.Put(new ProtectedStore(System.IO.Path.Combine(Path, "credentials.json")));
        host.Put(new CacheFolder(System.IO.Path.Combine(Path, "cache")));
        host.Put(new BundleCache(System.IO.Path.Combine(Path, "bundles"), host.Clock.Source));
    }

    /// <summary>Name of a pipe to the run that has locked this folder.</summary>
    public static string PipeOf(string path, string purpose) =>
        $"{purpose}-{Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(path)).AsSpan(0, 8))}";

    public void Dispose()
    {
        _end.Cancel();
        _lock?.Dispose();
        if (Fault != null && Directory.Exists(Path))
            Directory.Delete(Path, recursive: true);
    }

    private static long MeasureFreeSpace(string path)
    {
        try
        {
            return new DriveInfo(path).AvailableFreeSpace;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException)
        {
            // Network drives may not report it.
            return long.MaxValue;
        }
    }

    private static void NotifyOwner(string path)
    {
        try
        {
            using var pipe = new NamedPipeClientStream(".", PipeOf(path, Purpose), PipeDirection.Out, PipeOptions.CurrentUserOnly);
            pipe.Connect(1000);
        }
        catch (Exception e) when (e is IOException or TimeoutException or UnauthorizedAccessException)
        {
            Log.Warning($"The run that has locked {path} doesn't answer: {e.Message}");
        }
    }

    private async System.Threading.Tasks.Task Listen()
    {
        try
        {
            while (true)
            {
                using var pipe = new NamedPipeServerStream(
                    PipeOf(Path, Purpose), PipeDirection.In, 1, PipeTransmissionMode.Byte,
                    PipeOptions.Asynchronous | PipeOptions.CurrentUserOnly);
                await pipe.WaitForConnectionAsync(_end.Token).ConfigureAwait(false);
                SecondStart?.Invoke();
            }
        }
        catch (OperationCanceledException)
        {
            // The folder was disposed.
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Listening for further starts of the game failed: {e.Message}");
        }
    }
}
