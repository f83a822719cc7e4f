namespace Duskroll.Core.Clocks;

/// <summary>Converts between dates, Unix time and the player's local time.</summary>
public static class DateTimeExtensions
{
    /// <summary>Milliseconds since 1970. Ignores the time zone: a local date counts from 1970 in local time.</summary>
    [Unused]
    public static long ToMillis(this DateTime date) => (date.Ticks - DateTime.UnixEpoch.Ticks) / TimeSpan.TicksPerMillisecond;

    [Unused]
    public static long ToEpoch(this DateTime date) => date.ToMillis() / 1000;

    public static DateTime FromEpoch(long seconds) => DateTime.UnixEpoch.AddSeconds(seconds);

    /// <summary>Converts UTC to the player's local time.</summary>
    public static DateTime ToWallClock(this DateTime time) =>
        TimeZoneInfo.ConvertTimeFromUtc(DateTime.SpecifyKind(time, DateTimeKind.Utc), Host.Current.Clock.Source.LocalTimeZone);

    /// <summary>Returns the last moment before an end, in local time, so that something that ends at midnight has the day before as its
    /// last day.</summary>
    public static DateTime ToLastMoment(this DateTime end) => new DateTime(Math.Max(0, end.Ticks - 1), DateTimeKind.Utc).ToWallClock();
}
