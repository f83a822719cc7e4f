using System.Runtime.InteropServices;

namespace Duskroll.Core;

public static class BootTimePlugin
{
    // Ids of the clocks that keep running while the device sleeps, unlike the runtime's timestamps.
    private const int LinuxBootClock = 7;
    private const int MacBootClock = 6;

    /// <summary>When the device was started: the calendar's time minus the uptime. It changes when the calendar is set.</summary>
    public static DateTime GetUtcBootTime()
    {
        var time = Host.Current.Clock.Source;
        return time.GetUtcNow().UtcDateTime - (time == TimeProvider.System ? SinceBoot() : time.GetElapsedTime(0));
    }

    private static TimeSpan SinceBoot() =>
        !OperatingSystem.IsWindows() && ReadClock(OperatingSystem.IsMacOS() ? MacBootClock : LinuxBootClock, out var passed) == 0
            ? TimeSpan.FromSeconds(passed.Seconds)
            : TimeProvider.System.GetElapsedTime(0);

    [DllImport("libc", EntryPoint = "clock_gettime")]
    private static extern int ReadClock(int clock, out Passed passed);

    private readonly struct Passed
    {
        public readonly nint Seconds;
        [Unused]
        public readonly nint Nanoseconds;
    }
}
