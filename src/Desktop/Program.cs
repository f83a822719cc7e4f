using Duskroll.Desktop.Native;
using Duskroll.Engine.Drawing;
using Duskroll.Garage;
using Duskroll.Shell;

namespace Duskroll.Desktop;

/// Composes a run of the game: the window, the host, the installed content.
internal static class Program
{
    private static int Main()
    {
        try
        {
            using var window = new NativeWindow("Duskroll", 1280, 720);
            using var host = new Host(seed: (ulong)DateTime.UtcNow.Ticks);
            using var loop = new GameLoop(host, window);
            using var sound = new SoundDevice(host);
            Start(host);
            loop.Run();
            return 0;
        }
        catch (DesktopException e)
        {
            Console.Error.WriteLine(e.Message);
            return 1;
        }
    }

    private static void Start(Host host)
    {
        using var _ = host.Enter();
        var graphics = host.Get<Graphics>();
        // Without a graphics card there is often no display to wait for, either.
        (graphics.Level, graphics.FrameLimit) = graphics.IsSoftware ? (0, 60) : (3, 0);
        InstalledContent.Open(host);
        host.Scenes.Register("Garage", GarageDraft.Make);
        host.Scenes.Load("Garage");
    }
}
