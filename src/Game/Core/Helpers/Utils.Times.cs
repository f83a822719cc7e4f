using System.Collections;
using System.Globalization;

namespace Duskroll.Core.Helpers;

public static partial class Utils
{
    private static TimeUnits Units => Host.Current.Get<TimeUnits>();

    /// <summary>Sets the units of formatted durations, like "h", in the current language.</summary>
    public static void SetupTimeLocalization(LocalizationKey day, LocalizationKey hour, LocalizationKey minute, LocalizationKey second) =>
        (Units.Suffixes, Units.Gap) =
            ([day.GetLocalized(), hour.GetLocalized(), minute.GetLocalized(), second.GetLocalized()], Texts.TimeGap);

    /// <summary>Formats a duration with all units that aren't zero: "1d 2h 5s".</summary>
    public static string FormatTimeSpan(TimeSpan duration)
    {
        var (numbers, first) = Split(duration);
        var text = "";
        for (var i = first; i < 4; i++)
        {
            if (i == first || numbers[i] != 0)
                text += Plain(numbers[i]) + Units.Suffixes[i] + (i < 3 ? Units.Gap : "");
        }
        return text;
    }

    /// <summary>Formats a duration with its two largest units.</summary>
    public static string FormatTimeSpanShorter(TimeSpan duration) => TwoUnits(duration, Plain, always: false);

    /// <summary>Like <see cref="FormatTimeSpanShorter"/>, without the trailing space after a single unit.</summary>
    public static string FormatTimeSpanInText(TimeSpan duration) => FormatTimeSpanShorter(duration).TrimEnd();

    /// <summary>Formats a duration with its two largest units, without seconds.</summary>
    [Unused]
    public static string FormatTimeSpanMinutes(TimeSpan duration)
    {
        var (numbers, first) = Split(duration);
        return first < 2 ? FormatTimeSpanShorter(duration) : Plain(numbers[2]) + Units.Suffixes[2];
    }

    /// <summary>Formats a duration with its two largest units, with two digits each.</summary>
    [Unused]
    public static string FormatTimeSpanShorterFixedSize(TimeSpan duration) => TwoUnits(duration, FixSize, always: false);

    /// <summary>Formats a countdown with two units of two digits each; below a minute with seconds only.</summary>
    public static string FormatTimeSpanShorterTimeLeft(TimeSpan duration) => TwoUnits(duration, FixSize, always: true);

    /// <summary>Formats a duration with its largest unit only.</summary>
    public static string FormatTimeSpanShortestTimeLeft(TimeSpan duration)
    {
        var (numbers, first) = Split(duration);
        return Plain(numbers[first]) + Units.Suffixes[first];
    }

    public static string FixSize(int number) => number <= 9 ? "0" + Plain(number) : Plain(number);

    /// <summary>Formats seconds as "m:ss".</summary>
    [Unused]
    public static string ConvertToTimer(float seconds)
    {
        var minutes = (int)(seconds / 60);
        var rest = (int)seconds % 60;
        return minutes < 1 ? Plain(rest) : string.Create(CultureInfo.InvariantCulture, $"{minutes}:{rest:D2}");
    }

    /// <summary>Waits in real time, also while the game's time is paused.</summary>
    [Unused]
    public static IEnumerator WaitForSecondsNoTimeScale(float seconds)
    {
        var clock = Host.Current.Clock;
        var start = clock.SinceStart;
        while ((clock.SinceStart - start).TotalSeconds < seconds)
            yield return null;
    }

    /// <summary>Waits a number of seconds in physics steps, or until <paramref name="stop"/> returns true.</summary>
    [Unused]
    public static IEnumerator WaitForSecondsFixed(float seconds, Func<bool>? stop = null)
    {
        for (var passed = 0f; passed < seconds && stop?.Invoke() != true;)
        {
            passed += Clock.PhysicsDelta;
            yield return Wait.PhysicsStep;
        }
    }

    private static string TwoUnits(TimeSpan duration, Func<int, string> number, bool always)
    {
        var (numbers, first) = Split(duration);
        var text = number(numbers[first]) + Units.Suffixes[first];
        if (first == 3)
            return text;
        var second = always || numbers[first + 1] != 0 ? number(numbers[first + 1]) + Units.Suffixes[first + 1] : "";
        return text + Units.Gap + second;
    }

    /// <summary>Splits a duration, rounded up to seconds, into days, hours, minutes and seconds, with the index of the first one to
    /// show.</summary>
    private static (int[] Numbers, int First) Split(TimeSpan duration)
    {
        var up = duration + TimeSpan.FromMilliseconds(999);
        var first = up.TotalMinutes < 1 ? 3 : up.TotalHours < 1 ? 2 : up.TotalDays < 1 ? 1 : 0;
        return ([up.Days, up.Hours, up.Minutes, up.Seconds], first);
    }

    private static string Plain(int number) => number.ToString(CultureInfo.InvariantCulture);

    private sealed class TimeUnits
    {
        public string[] Suffixes = ["d", "h", "m", "s"];

        /// <summary>Separates the units of a duration: a space as in "2d 5h", nothing in Chinese.</summary>
        public string Gap = " ";
    }
}
