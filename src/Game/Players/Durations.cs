namespace Duskroll.Players;

public static class Durations
{
    /// <summary>Multiplies a duration and rounds it to milliseconds.</summary>
    public static TimeSpan Times(this TimeSpan duration, double factor) =>
        TimeSpan.FromMilliseconds(Math.Round(duration.TotalMilliseconds * factor));

    /// <summary>Returns the end of a process that runs at a multiple of its normal speed. <paramref name="end"/> is the normal end, so
    /// repeated calls give the same result.</summary>
    public static DateTime SpedUp(this DateTime end, DateTime begun, float speed) => begun + AtLeastZero(end - begun).Times(1.0 / speed);

    /// <summary>Returns the end of something whose duration is multiplied by a factor. <paramref name="end"/> is the normal end.</summary>
    public static DateTime Prolonged(this DateTime end, DateTime begun, float factor) => begun + AtLeastZero(end - begun).Times(factor);

    private static TimeSpan AtLeastZero(TimeSpan span) => span > TimeSpan.Zero ? span : TimeSpan.Zero;
}
