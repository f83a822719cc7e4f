using System.Diagnostics;

namespace Duskroll.Engine.Web;

/// <summary>Opens web addresses outside the game.</summary>
public class Browser
{
    /// <summary>A browser that runs longer has shown the page, however it ends.</summary>
    private static readonly TimeSpan _longestStart = TimeSpan.FromSeconds(10);

    /// <summary>Opens an absolute http or https address; anything else is refused with a log line, wherever it came from. Calls back
    /// when no browser starts, which some systems tell only later.</summary>
    public bool Open(string address, Action? failed = null)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var uri) || uri.Scheme is not ("http" or "https"))
        {
            Log.Warning($"'{address}' is no web address and is not opened");
            return false;
        }
        try
        {
            Launch(uri.AbsoluteUri, failed);
            return true;
        }
        catch (Exception e) when (e is System.ComponentModel.Win32Exception or InvalidOperationException)
        {
            Log.Warning($"No browser could be started: {e.Message}");
            failed?.Invoke();
            return false;
        }
    }

    /// <summary>Hands the address to the system, as one argument and never through a shell.</summary>
    protected virtual void Launch(string address, Action? failed)
    {
        string[] command = OperatingSystem.IsWindows() ? ["rundll32", "url.dll,FileProtocolHandler", address]
            : OperatingSystem.IsMacOS() ? ["open", address]
            : ["xdg-open", address];
        var (host, process) = (Host.Current, new Process { StartInfo = new(command[0], command[1..]), EnableRaisingEvents = true });
        process.Exited += (_, _) =>
        {
            if (process.ExitCode != 0 && process.ExitTime - process.StartTime < _longestStart)
                host.Post(() => failed?.Invoke());
            process.Dispose();
        };
        process.Start();
    }
}
