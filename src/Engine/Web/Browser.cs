using System.Diagnostics;

namespace Duskroll.Engine.Web;

/// <summary>Opens web addresses in the system's browser.</summary>
public class Browser
{
    /// <summary>A launcher that runs longer than this has succeeded, whatever its exit code.</summary>
    private static readonly TimeSpan _longestStart = TimeSpan.FromSeconds(10);

    /// <summary>Opens an absolute http or https address. Logs and rejects everything else. <paramref name="failed"/> is called when no
    /// browser starts, which may be detected later.</summary>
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

    /// <summary>Passes the address to the system as a single argument, without a shell.</summary>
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
