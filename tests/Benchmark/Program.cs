using System.Diagnostics;
using Duskroll.Desktop.Native;
using Duskroll.Engine.Drawing;
using Duskroll.Gallery;

namespace Duskroll.Benchmark;

/// Prints what a frame costs. Worth something only while nothing else works on the machine.
internal static class Program
{
    private static int Main(string[] args)
    {
        try
        {
            using var window = new NativeWindow("Duskroll benchmark", 1280, 720);
            Console.WriteLine($"{Environment.ProcessorCount} cores, {window.Processor}, 1280 × 720");
            Console.WriteLine($"{"",-28}{"step",10}{"drawing",10}{"all cores",11}{"bytes",8}{"frames/s",10}");
            foreach (var name in args.Length > 0 ? args : ["drawing/boxes"])
            {
                for (var quality = 0; quality < Graphics.Levels; quality++)
                    Measure(window, Pages.Find(name)!, quality);
            }
            return 0;
        }
        catch (DesktopException e)
        {
            Console.Error.WriteLine(e.Message);
            return 1;
        }
    }

    private static void Measure(NativeWindow window, GalleryPage page, int quality)
    {
        using var show = new Show(window) { Quality = quality };
        show.Take(page);
        var run = show.Loop!;
        show.Host!.Get<Graphics>().VerticalSync = false;
        for (var i = 0; i < 30; i++)
            run.RunFrame();
        using var process = Process.GetCurrentProcess();
        var (frames, start, bytes) = (0, Stopwatch.GetTimestamp(), GC.GetAllocatedBytesForCurrentThread());
        var work = process.TotalProcessorTime;
        run.ResetTimes();
        while (Stopwatch.GetElapsedTime(start).TotalSeconds < 2)
        {
            run.RunFrame();
            frames++;
        }
        var seconds = Stopwatch.GetElapsedTime(start).TotalSeconds;
        bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
        process.Refresh();
        work = process.TotalProcessorTime - work;
        Console.WriteLine($"{page.Name + " " + show.Host!.Get<Graphics>().LevelName,-28}"
            + $"{run.StepTime.TotalMilliseconds / frames,7:F2} ms{run.DrawTime.TotalMilliseconds / frames,7:F2} ms"
            + $"{work.TotalMilliseconds / frames,8:F1} ms{bytes / frames,8}{frames / seconds,10:F0}");
    }
}
