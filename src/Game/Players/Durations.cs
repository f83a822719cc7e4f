namespace Duskroll.Players;

public static class Durations
{
    /// <summary>A duration that a benefit makes longer or shorter, in whole milliseconds.</summary>
    public static TimeSpan Times(this TimeSpan duration, double factor) =>
        TimeSpan.FromMilliseconds(Math.Round(duration.TotalMilliseconds * factor));
}
