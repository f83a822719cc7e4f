using System.Diagnostics;

namespace Duskroll.Engine.Web;

/// <summary>Opens web addresses outside the game.</summary>
public class Browser
{
    /// <summary>Opens an absolute http or https address; anything else is refused with a log line, wherever it came from.</summary>
    public bool Open(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var uri) || uri.Scheme is not ("http" or "https"))
        {
            Log.Warning($"'{address}' is no web address and is not opened");
            return false;
        }
        try
        {
            return Launch(uri.AbsoluteUri);
        }
        catch (Exception e) when (e is System.ComponentModel.Win32Exception or InvalidOperationException)
        {
            Log.Warning($"No browser could be started: {e.Message}");
            return false;
        }
    }

    /// <summary>Hands the address to the system, as one argument and never through a shell.</summary>
    protected virtual bool Launch(string address)
    {
        string[] command = OperatingSystem.IsWindows() ? ["rundll32", "url.dll,FileProtocolHandler", address]
            : OperatingSystem.IsMacOS() ? ["open", address]
            : ["xdg-open", address];
        using var process = Process.Start(new ProcessStartInfo(command[0], command[1..]) { UseShellExecute = false });
        return process != null;
    }
}
