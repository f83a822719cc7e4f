/*
 * Measures how smoothly a battle runs while its code is still being compiled. Run opens the fight
 * page in a window and steps a manual clock by a sixtieth of a second per frame, so the battle's
 * course doesn't depend on the speed of the machine. It notes the thread's time, compiling and
 * collection pauses around each frame, then sorts the frames and prints the median, the slow end
 * and the longest ones.
 */
using System.Runtime;
using Duskroll.Desktop.Native;
using Duskroll.Engine.Drawing;
using Duskroll.Gallery;

namespace Duskroll.Benchmark;

/// <summary>Renders a run's first battle from its start, and reports slow frames, caused by just-in-time compilation. Only meaningful as
/// the first thing that a process does.</summary>
internal static class FirstBattleBenchmark
{
    public const string Name = "first";

    private const int Seconds = 55;

    /// <summary>Frames that are hidden by the loading screen.</summary>
    private const int FirstFrames = 150;

    public static void Run(NativeWindow window)
    {
        using var show = new Show(window) { Quality = 0 };
        var time = new ManualTime();
        show.Open(Pages.Find("battle/fight")!, time);
        show.Host!.Get<Graphics>().VerticalSync = false;
        var frames = new List<(double All, double Compiling, double Cleaning)>();
        for (var frame = 0; frame < FirstFrames + (Seconds * 60); frame++)
        {
            time.Advance(TimeSpan.FromSeconds(1 / 60.0));
            // These counters only grow, so a frame's share is the difference between readings
            // before and after it. Compiling is counted for this thread only, but pauses for the
            // whole process.
            var (before, compiled, cleaned) =
                (ProcessorTime.Now, JitInfo.GetCompilationTime(currentThread: true), GC.GetTotalPauseDuration());
            show.Loop!.RunFrame();
            // The first 150 frames must still run to get the battle going; of 3450 frames, 3300
            // are recorded.
            if (frame >= FirstFrames)
                frames.Add(
                    ((ProcessorTime.Now - before).TotalMilliseconds, (JitInfo.GetCompilationTime(currentThread: true)
                        - compiled).TotalMilliseconds, (GC.GetTotalPauseDuration() - cleaned).TotalMilliseconds));
        }
        // Tuples sort by their first item, the total time, which the median, the hundredth and
        // TakeLast below rely on.
        frames.Sort();
        Console.WriteLine(
            $"first battle, {frames.Count} frames: {frames[frames.Count / 2].All:F1} ms of the game's thread at the median, "
            + $"{frames[^(frames.Count / 100)].All:F1} at the slowest hundredth");
        Console.WriteLine(
            $"held up: {frames.Count(f => f.All > 10)} over 10 ms, {frames.Count(f => f.All > 16)} over 16 ms; "
            + $"{frames.Sum(f => f.Compiling):F0} ms went into compiling. The longest, with their compiling and cleaning up:");
        Console.WriteLine("  " + string.Join("   ", frames.TakeLast(8).Select(f => $"{f.All:F0} ({f.Compiling:F0}, {f.Cleaning:F0})")));
    }
}
