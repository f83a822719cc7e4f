using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Duskroll.Benchmark;

/// <summary>Processor time of the current thread, independent of other load; the elapsed time on systems that don't provide it.</summary>
internal static partial class ProcessorTime
{
    private const int ProcessClock = 2;
    private const int ThreadClock = 3;

    public static TimeSpan Now => Read(ThreadClock);

    /// <summary>Processor time of all threads, which includes software rendering.</summary>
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
