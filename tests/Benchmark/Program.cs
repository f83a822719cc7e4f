using System.Diagnostics;
using Duskroll.Desktop.Native;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;
using Duskroll.Gallery;
using Duskroll.Gallery.Costs;

namespace Duskroll.Benchmark;

/// Prints what a frame costs, for pages of the gallery: the processor time of the game's own thread for a step and for
/// step and drawing together, of all threads (a machine without a graphics card draws on them), what a frame allocates,
/// and how many there are a second. The last is worth something only while nothing else works on the machine. "battle"
/// measures battles, without a window.
internal static class Program
{
    private static readonly string[] _pages = ["benchmark/widgets", "benchmark/routines", "scenes/battlefield"];

    private static int Main(string[] args)
    {
        if (args.Length == 0 || args.Contains(BattleBenchmark.Name))
            BattleBenchmark.Run();
        if (args is [BattleBenchmark.Name])
            return 0;
        try
        {
            using var window = new NativeWindow("Duskroll benchmark", 1280, 720);
            Console.WriteLine($"{Environment.ProcessorCount} cores, {window.Processor}, 1280 × 720");
            Console.WriteLine($"{"",-28}{"step",10}{"+ drawing",11}{"all threads",13}{"bytes",8}{"frames/s",10}");
            foreach (var name in args.Length > 0 ? args.Where(arg => arg != BattleBenchmark.Name) : _pages)
            {
                for (var quality = 0; quality < Graphics.Levels; quality++)
                    Measure(window, Pages.Find(name)!, quality);
            }
            MeasureOpening(window);
            return 0;
        }
        catch (DesktopException e)
        {
            Console.Error.WriteLine(e.Message);
            return 1;
        }
    }

    /// What it costs to make the window of 300 widgets, lay it out and paint it: the first time, and once its letters are known.
    private static void MeasureOpening(NativeWindow window)
    {
        using var show = new Show(window);
        show.Open(Pages.Find("benchmark/routines")!, TimeProvider.System);
        show.Loop!.RunFrame();
        var times = new List<double>();
        for (var i = 0; i < 20; i++)
        {
            var start = ProcessorTime.Now;
            Canvas opened;
            using (show.Host!.Enter())
                opened = show.Host.Scenes.Current.Add(WidgetsPage.MakeWindow());
            show.Loop.RunFrame();
            times.Add((ProcessorTime.Now - start).TotalMilliseconds);
            opened.Object.Destroy();
            show.Loop.RunFrame();
        }
        Console.WriteLine($"Opening 300 widgets: {times[0]:F1} ms the first time, {times.Skip(5).Order().ElementAt(7):F1} ms later");
    }

    private static void Measure(NativeWindow window, GalleryPage page, int quality)
    {
        using var show = new Show(window) { Quality = quality };
        show.Open(page, TimeProvider.System);
        show.Host!.Get<Graphics>().VerticalSync = false;
        var (loop, host) = (show.Loop!, show.Host!);
        // Long enough for what a page shows, and for the compiler to be done with it.
        Repeat(Math.Clamp(page.ShotAfter, 1.5, 8), () => loop.RunFrame());

        var step = Repeat(0.5, host.Step);
        using var process = Process.GetCurrentProcess();
        var (start, work, bytes) = (Stopwatch.GetTimestamp(), process.TotalProcessorTime, GC.GetAllocatedBytesForCurrentThread());
        var frame = Repeat(2, () => loop.RunFrame());
        bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
        var seconds = Stopwatch.GetElapsedTime(start).TotalSeconds;
        process.Refresh();
        work = process.TotalProcessorTime - work;
        Console.WriteLine($"{page.Name + " " + host.Get<Graphics>().LevelName,-28}{step.Each.TotalMicroseconds,7:F1} µs"
            + $"{frame.Each.TotalMilliseconds,8:F2} ms{work.TotalMilliseconds / frame.Count,10:F1} ms{bytes / frame.Count,8}{frame.Count / seconds,10:F0}");
    }

    /// Does something again and again for some time; the processor time of each, and how often it was done.
    private static (TimeSpan Each, int Count) Repeat(double seconds, Action act)
    {
        var (start, work, count) = (Stopwatch.GetTimestamp(), ProcessorTime.Now, 0);
        for (; Stopwatch.GetElapsedTime(start).TotalSeconds < seconds || count < 20; count++)
            act();
        return ((ProcessorTime.Now - work) / count, count);
    }
}
