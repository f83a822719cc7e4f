using System.Globalization;
using System.Text.RegularExpressions;

namespace Duskroll.LocalServer;

/// <summary>A clock whose calendar is ahead, to try out what a day or a season brings. Timers aren't affected.</summary>
public sealed partial class TimeAhead(TimeProvider time, TimeSpan ahead) : TimeProvider
{
    private const int MaxDays = 36_500;

    public override long TimestampFrequency => time.TimestampFrequency;

    public override TimeZoneInfo LocalTimeZone => time.LocalTimeZone;

    public TimeSpan Ahead { get; set; } = ahead;

    /// <summary>Parses "3d", "1.5h", "-30m" or "2d17h". Throws an <see cref="ArgumentException"/> that explains the format for anything
    /// else.</summary>
    public static TimeSpan Parse(string text)
    {
        var days = 0.0;
        var parts = Form().Match(text);
        foreach (Capture part in parts.Groups[1].Captures)
        {
            var inADay = part.ValueSpan[^1] switch { 'd' => 1, 'h' => 24, _ => 1440 };
            days += double.Parse(part.ValueSpan[..^1], CultureInfo.InvariantCulture) / inADay;
        }
        return parts.Success && days < MaxDays
            ? TimeSpan.FromMinutes(Math.Round(days * 1440) * (text[0] == '-' ? -1 : 1))
            : throw new ArgumentException($"'{text}' is no time that the calendar can be ahead: write 3d, 12h, 30m or 2d12h.");
    }

    [GeneratedRegex(@"^-?([0-9]+(?:\.[0-9]+)?[dhm])+$")]
    private static partial Regex Form();

    public override DateTimeOffset GetUtcNow() => time.GetUtcNow() + Ahead;

    public override long GetTimestamp() => time.GetTimestamp();

    public override System.Threading.ITimer CreateTimer(
        System.Threading.TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period) =>
        time.CreateTimer(callback, state, dueTime, period);
}
