using System.Runtime.InteropServices;

namespace Duskroll.Core;

public static class BootTimePlugin
{
    // The clocks that go on while the device sleeps; the runtime's own timestamps stand still then.
    private const int LinuxBootClock = 7;
    private const int MacBootClock = 6;

    /// <summary>When the device was started, going by its calendar and by how long it has been running. It moves when somebody
    /// changes the calendar.</summary>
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
