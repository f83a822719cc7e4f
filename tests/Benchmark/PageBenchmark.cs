using System.Diagnostics;
using Duskroll.Desktop.Native;
using Duskroll.Engine.Drawing;
using Duskroll.Gallery;

namespace Duskroll.Benchmark;

/// <summary>Renders a gallery page with a fixed time step of 1/60 second, so that every run shows the same.</summary>
internal static class PageBenchmark
{
    /// <summary>Frames that aren't measured, in which code and shaders are compiled.</summary>
    private const int WarmUps = 150;

    /// <summary>Number of measured frames. It doesn't depend on the machine's speed, so that every run measures the same
    /// pictures.</summary>
    private const int Frames = 120;

    /// <summary>The frame rate is that of the fastest sequence of this many frames, since other load on the machine only lowers
    /// it.</summary>
    private const int Stretch = 15;

    public static void Run(NativeWindow window, GalleryPage page, int quality)
    {
        using var show = new Show(window) { Quality = quality };
        var time = new ManualTime();
        show.Open(page, time);
        var (loop, host) = (show.Loop!, show.Host!);
        host.Get<Graphics>().VerticalSync = false;
        for (var passed = WarmUps / 60f; passed < page.ShotAfter; passed += 1 / 60f)
            Step();
        for (var i = 0; i < WarmUps; i++)
            Draw();

        var step = ProcessorTime.Now;
        for (var i = 0; i < WarmUps; i++)
            Step();
        step = (ProcessorTime.Now - step) / WarmUps;

        var (all, own, bytes) = (ProcessorTime.OfAllThreads, ProcessorTime.Now, new long[Frames]);
        var (longest, best, stretch) = (TimeSpan.Zero, TimeSpan.MaxValue, Stopwatch.GetTimestamp());
        for (var frame = 0; frame < Frames; frame++)
        {
            var (before, allocated) = (ProcessorTime.Now, GC.GetAllocatedBytesForCurrentThread());
            Draw();
            bytes[frame] = GC.GetAllocatedBytesForCurrentThread() - allocated;
            longest = Max(longest, ProcessorTime.Now - before);
            if ((frame + 1) % Stretch != 0)
                continue;
            best = Min(best, Stopwatch.GetElapsedTime(stretch));
            stretch = Stopwatch.GetTimestamp();
        }
        (all, own) = ((ProcessorTime.OfAllThreads - all) / Frames, (ProcessorTime.Now - own) / Frames);
        // The median, since the mean tells mostly how many parts of tanks came into view for the first time.
        Array.Sort(bytes);
        Console.WriteLine(
            $"{page.Name + " " + host.Get<Graphics>().LevelName,-27}{step.TotalMilliseconds,7:F2}{own.TotalMilliseconds,15:F2}"
            + $"{longest.TotalMilliseconds,9:F1}{all.TotalMilliseconds,13:F1}{bytes[Frames / 2],8}{Stretch / best.TotalSeconds,10:F0}");

        void Step()
        {
            time.Advance(TimeSpan.FromSeconds(1 / 60.0));
            host.Step();
        }

        void Draw()
        {
            time.Advance(TimeSpan.FromSeconds(1 / 60.0));
            loop.RunFrame();
        }
    }

    private static TimeSpan Max(TimeSpan a, TimeSpan b) => a > b ? a : b;

    private static TimeSpan Min(TimeSpan a, TimeSpan b) => a < b ? a : b;
}
