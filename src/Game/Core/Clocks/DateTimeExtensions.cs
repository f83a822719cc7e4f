namespace Duskroll.Core.Clocks;

/// <summary>Dates as the time since 1970, and as players see them.</summary>
public static class DateTimeExtensions
{
    /// <summary>Counted within the date's own kind: a local date from 1970 in local time.</summary>
    [Unused]
    public static long ToMillis(this DateTime date) => (date.Ticks - DateTime.UnixEpoch.Ticks) / TimeSpan.TicksPerMillisecond;

    [Unused]
    public static long ToEpoch(this DateTime date) => date.ToMillis() / 1000;

    public static DateTime FromEpoch(long seconds) => DateTime.UnixEpoch.AddSeconds(seconds);

    /// <summary>What a server tells, as the clock on the player's wall shows it.</summary>
    public static DateTime ToWallClock(this DateTime time) =>
        TimeZoneInfo.ConvertTimeFromUtc(DateTime.SpecifyKind(time, DateTimeKind.Utc), Host.Current.Clock.Source.LocalTimeZone);

    /// <summary>The last moment of what ends then. Its day is the last one: what ends at midnight isn't there on the day that
    /// begins.</summary>
    public static DateTime ToLastMoment(this DateTime end) => new DateTime(Math.Max(0, end.Ticks - 1), DateTimeKind.Utc).ToWallClock();
}
