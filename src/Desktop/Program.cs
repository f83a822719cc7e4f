using System.Runtime.InteropServices;
using Duskroll.Core;
using Duskroll.Desktop.Native;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Storage;
using Duskroll.LocalServer;
using Duskroll.Services.Modules;
using Duskroll.Shell;
using Duskroll.Shop.Windows;
using Duskroll.Social.Linking.Windows;

namespace Duskroll.Desktop;

/// <summary>Entry point: creates the window, sound, storage and local servers, and runs the game.</summary>
internal static class Program
{
    private const string Name = "Duskroll";

    private static int Main(string[] arguments)
    {
        if (SystemLibraries.FindMissing() is { } missing)
            return Fail(missing.Message);
        if (arguments.Contains("--help") || arguments.Contains("-h"))
        {
            FindConsole();
            Console.WriteLine(Options.Usage);
            return 0;
        }
        Options options;
        try
        {
            options = new Options(arguments);
        }
        catch (ArgumentException e)
        {
            // The option was mistyped in a console, so the error has to appear there.
            FindConsole();
            Console.Error.WriteLine(e.Message);
            return 1;
        }
        try
        {
            using var folder = UserFolder.Lock(options.UserFolder ?? UserFolder.Find(Name));
            if (folder != null)
                RunAndLog(folder, options);
            else
                Console.Error.WriteLine("Duskroll runs already. A second player on this machine needs a folder of his own: --user FOLDER");
            return 0;
        }
        catch (Exception e)
        {
            if (DesktopException.Find(e) is { } lack)
                return Fail(lack.Message);
            Console.Error.WriteLine(e);
            NativeWindow.ShowError(Name, $"Duskroll can't go on: {e.Message}");
            return 1;
        }
    }

    /// <summary>Tells the player why the game can't run, on the console and in a window. Returns the exit code.</summary>
    private static int Fail(string reason)
    {
        Console.Error.WriteLine(reason);
        NativeWindow.ShowError(Name, reason);
        return 1;
    }

    /// <summary>Attaches to the console from which the game was started: on Windows, a program with a window doesn't have one by
    /// default.</summary>
    private static void FindConsole()
    {
        const uint Parent = uint.MaxValue;
        // The shell has already printed its next prompt.
        if (OperatingSystem.IsWindows() && AttachConsole(Parent))
            Console.Error.WriteLine();
    }

    [DllImport("kernel32")]
    private static extern bool AttachConsole(uint process);

    private static void RunAndLog(UserFolder folder, Options options)
    {
        using var log = new LogFile(folder.Path);
        try
        {
            Run(folder, options);
        }
        catch (Exception e)
        {
            log.Write(Log.Level.Error, $"Duskroll can't go on: {e}");
            throw;
        }
    }

    private static void Run(UserFolder folder, Options options)
    {
        using var window = new NativeWindow(Name, 1280, 720, fits: true);
        using var host = new Host(new TimeAhead(TimeProvider.System, options.TimeAhead), (ulong)Random.Shared.NextInt64());
        using var loop = new GameLoop(host, window);
        using var sound = new SoundDevice(host);
        OpenStores(folder, host);
        // Not posted to the host, which rests while the window is minimised.
        folder.SecondStart += window.Raise;
        using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
        using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
        if (options.EventsFile != null)
            host.Put(new EventServices(new EventRecorder(options.EventsFile)));
        var graphics = host.Get<Graphics>();
        // Software rendering often goes without vertical sync, so the frame rate is limited.
        (graphics.Level, graphics.FrameLimit) = graphics.IsSoftware ? (0, 60) : (3, 240);
        GameRun.Start(host);
        // The first picture appears before the servers start.
        if (!loop.RunFrame())
            return;
        using (host.Enter())
            window.SetIcon(new Picture("icon"));
        var served = Path.Combine(folder.Path, "served");
        using var servers = options.Server == null ? new LocalServers(host, served, options.TriesPromotions) : null;
        if (options.TriesPurchases)
            servers?.TryPurchases(TrialStorePage.Show);
        if (options.SignInName != null)
            servers?.TrySignIn(options.SignInName, TrialSignInPage.Ask);
        if (options.Server != null)
            UseServers(options.Server, host, options, folder.Path, served, AppContext.BaseDirectory);
        try
        {
            loop.Run();
        }
        catch (Exception e)
        {
            App.CrashlyticsLogException(e);
            Log.Info($"Events before the crash:\n{host.Get<CrashReport>()}");
            throw;
        }

        // The first signal closes the window as the player would. A second one ends the process.
        void End(PosixSignalContext signal)
        {
            signal.Cancel = !window.IsClosed;
            window.Close();
        }
    }

    private static void OpenStores(UserFolder folder, Host host)
    {
        try
        {
            folder.AddStoresTo(host);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            var advice = e is UnauthorizedAccessException ? "\nGive this user the right to read and write there." : "";
            throw new DesktopException($"Duskroll can't open what it has saved.\n{e.Message}{advice}");
        }
    }

    /// <summary>The servers' certificate may lie in the player's folder, with this machine's own servers, or beside the game.</summary>
    private static void UseServers(string server, Host host, Options options, params string[] certificateFolders)
    {
        try
        {
            RemoteServers.Use(host, server, certificateFolders);
            if (options.TriesPurchases)
                RemoteServers.TryPurchases(host, server, TrialStorePage.Show);
            if (options.SignInName != null)
                RemoteServers.TrySignIn(host, server, options.SignInName, TrialSignInPage.Ask);
        }
        catch (IOException e)
        {
            throw new DesktopException(e.Message);
        }
    }
}
