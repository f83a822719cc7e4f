using System.IO.Pipes;
using System.Security.Cryptography;
using System.Text;
using System.Threading;
using Duskroll.Engine.Assets;

namespace Duskroll.Engine.Storage;

/// <summary>A folder that holds what a player's runs keep. One run at a time has it: two would write over each other's values.</summary>
public sealed class UserFolder : IDisposable
{
    private const string LockFile = "in-use";
    private const string Purpose = "run";
    private const long LeastSpace = 16 << 20;

    // What the systems call a file that somebody else holds: Windows, Linux, macOS.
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

    /// <summary>Why nothing can be kept; none when all is well.</summary>
    public string? Fault { get; }

    /// <summary>How many bytes there is room for.</summary>
    public Func<long> FreeSpace { get; set; }

    /// <summary>Whether what is written next may find no room.</summary>
    public bool IsFull => FreeSpace() < LeastSpace;

    /// <summary>True when somebody has deleted the folder during the run.</summary>
    public bool IsDeleted => !Directory.Exists(Path);

    /// <summary>Raised, on another thread, when somebody starts a second run on this folder: he means this one.</summary>
    public event Action? Called;

    /// <summary>Where the system keeps a program's files for the signed-in user, whether or not there is such a place yet.</summary>
    public static string Find(string program) => System.IO.Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), program);

    /// <summary>Takes the folder for one run, until it is disposed. None when another run has it, which then hears of the call.</summary>
    public static UserFolder? Take(string path)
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
            Call(path);
            return null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // The run goes on with a folder that ends with it.
            Log.Warning($"Nothing can be kept: {e.Message}");
            return new UserFolder(Directory.CreateTempSubdirectory("run").FullName, null, e.Message);
        }
    }

    /// <summary>Has a run keep its preferences, credentials and downloads here. Whoever composes a run calls this first; without it
    /// they last as long as the run.</summary>
    public void Use(Host host)
    {
        host.Put(this);
        host.Put(new Preferences(System.IO.Path.Combine(Path, "preferences.json")));
        host.Put(new ProtectedStore(System.IO.Path.Combine(Path, "credentials.json")));
        host.Put(new CacheFolder(System.IO.Path.Combine(Path, "cache")));
        host.Put(new BundleCache(System.IO.Path.Combine(Path, "bundles"), host.Clock.Source));
    }

    /// <summary>A short name for a pipe, the same for everybody who means this folder.</summary>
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
            // Folders of other machines don't tell.
            return long.MaxValue;
        }
    }

    private static void Call(string path)
    {
        try
        {
            using var pipe = new NamedPipeClientStream(".", PipeOf(path, Purpose), PipeDirection.Out, PipeOptions.CurrentUserOnly);
            pipe.Connect(1000);
        }
        catch (Exception e) when (e is IOException or TimeoutException or UnauthorizedAccessException)
        {
            Log.Warning($"The run that uses {path} does not answer: {e.Message}");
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
                Called?.Invoke();
            }
        }
        catch (OperationCanceledException)
        {
            // The run is over.
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"A second start won't bring this window to the front: {e.Message}");
        }
    }
}
