using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Duskroll.Benchmark;

/// <summary>The time for which a core worked on this thread, whatever else the machine does; where the system does not tell it,
/// the time that passed.</summary>
internal static partial class ProcessorTime
{
    private const int ProcessClock = 2;
    private const int ThreadClock = 3;

    public static TimeSpan Now => Read(ThreadClock);

    /// <summary>Of all threads of this process: a machine without a graphics card draws on them.</summary>
    public static TimeSpan OfAllThreads => Read(ProcessClock);

    private static TimeSpan Read(int clock)
    {
        if (!OperatingSystem.IsLinux() || clock_gettime(clock, out var now) != 0)
            return Stopwatch.GetElapsedTime(0);
        return TimeSpan.FromSeconds(now.Seconds) + TimeSpan.FromTicks(now.Nanoseconds / 100);
    }

    [LibraryImport("libc")]
    private static partial int clock_gettime(int clock, out Time time);

    private readonly record struct Time(long Seconds, long Nanoseconds);
}
