namespace Duskroll.Core.Clocks;

/// <summary>Dates as the time since 1970.</summary>
public static class DateTimeExtensions
{
    /// <summary>Counted within the date's own kind: a local date from 1970 in local time.</summary>
    [Unused]
    public static long ToMillis(this DateTime date) => (date.Ticks - DateTime.UnixEpoch.Ticks) / TimeSpan.TicksPerMillisecond;

    [Unused]
    public static long ToEpoch(this DateTime date) => date.ToMillis() / 1000;

    public static DateTime FromEpoch(long seconds) => DateTime.UnixEpoch.AddSeconds(seconds);
}
