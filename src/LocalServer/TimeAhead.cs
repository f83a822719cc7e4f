using System.Globalization;

namespace Duskroll.LocalServer;

/// <summary>A calendar that somebody has turned on, to see what a day or a season brings. Timers run as before.</summary>
public sealed class TimeAhead(TimeProvider time, TimeSpan ahead) : TimeProvider
{
    public override long TimestampFrequency => time.TimestampFrequency;

    public override TimeZoneInfo LocalTimeZone => time.LocalTimeZone;

    public TimeSpan Ahead { get; set; } = ahead;

    /// <summary>Reads "3d", "12h" or "30m".</summary>
    public static bool TryParse(string text, out TimeSpan ahead)
    {
        ahead = default;
        if (text.Length == 0 || !double.TryParse(text.AsSpan(0, text.Length - 1), CultureInfo.InvariantCulture, out var number))
            return false;
        ahead = text[^1] switch
        {
            'd' => TimeSpan.FromDays(number),
            'h' => TimeSpan.FromHours(number),
            'm' => TimeSpan.FromMinutes(number),
            _ => TimeSpan.MinValue,
        };
        return ahead != TimeSpan.MinValue;
    }

    public override DateTimeOffset GetUtcNow() => time.GetUtcNow() + Ahead;

    public override long GetTimestamp() => time.GetTimestamp();

    public override System.Threading.ITimer CreateTimer(
        System.Threading.TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period) =>
        time.CreateTimer(callback, state, dueTime, period);
}
