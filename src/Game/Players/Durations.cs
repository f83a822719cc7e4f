namespace Duskroll.Players;

public static class Durations
{
    /// <summary>A duration that a benefit makes longer or shorter, in whole milliseconds.</summary>
    public static TimeSpan Times(this TimeSpan duration, double factor) =>
        TimeSpan.FromMilliseconds(Math.Round(duration.TotalMilliseconds * factor));

    /// <summary>When something is over that goes so many times as fast, from its beginning on. Worked out from the end without that, it
    /// comes to the same however often it is done.</summary>
    public static DateTime SpedUp(this DateTime end, DateTime begun, float speed) => begun + AtLeastZero(end - begun).Times(1.0 / speed);

    /// <summary>The same for what lasts so many times as long.</summary>
    public static DateTime Prolonged(this DateTime end, DateTime begun, float factor) => begun + AtLeastZero(end - begun).Times(factor);

    private static TimeSpan AtLeastZero(TimeSpan span) => span > TimeSpan.Zero ? span : TimeSpan.Zero;
}
