using Duskroll.Desktop.Native;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Storage;
using Duskroll.LocalServer;
using Duskroll.Shell;

namespace Duskroll.Desktop;

/// Gives a run of the game its window, its sound, a place to keep things, and the servers of this machine.
internal static class Program
{
    private const string Name = "Duskroll";

    private static int Main()
    {
        try
        {
            using var window = new NativeWindow(Name, 1280, 720);
            using var host = new Host(seed: (ulong)Random.Shared.NextInt64());
            using var loop = new GameLoop(host, window);
            using var sound = new SoundDevice(host);
            UserFolder.Use(host, Name);
            var graphics = host.Get<Graphics>();
            // Without a graphics card there is often no display to wait for, either.
            (graphics.Level, graphics.FrameLimit) = graphics.IsSoftware ? (0, 60) : (3, 0);
            GameRun.Start(host);
            // Nothing else gets in the way of the first picture.
            loop.RunFrame();
            using var servers = new LocalServers(host, Path.Combine(UserFolder.Find(Name), "served"));
            loop.Run();
            return 0;
        }
        catch (DesktopException e)
        {
            Console.Error.WriteLine(e.Message);
            return 1;
        }
    }
}
