/*
 * Stores vectors and times as arrays of their components, and enums as names. The loaders return a
 * default for null or a value of another type, but throw when an array has too few components.
 */
namespace Duskroll.Core.Unused.Saves;

/// <summary>Converts vectors, enums and times to and from save values.</summary>
public static class SaveUtils
{
    public static SaveValue SaveVector3(Vector3 vector) => new SaveArray { vector.X, vector.Y, vector.Z };

    public static Vector3 LoadVector3(SaveValue? value) =>
        value is SaveArray a ? new Vector3((float)a[0], (float)a[1], (float)a[2]) : Vector3.Zero;

    /// <summary>
    /// Saving the name allows members to be reordered or renumbered, but not renamed.
    /// </summary>
    public static SaveValue SaveEnum<T>(T value) where T : struct, Enum => value.ToString();

    /// <summary>
    /// A name that the enum doesn't have makes Enum.Parse throw instead of giving the default.
    /// </summary>
    public static T LoadEnum<T>(SaveValue? value) where T : struct, Enum =>
        value is SaveString { Value: { } name } ? Enum.Parse<T>(name) : default;

    /// <summary>Precision: milliseconds.</summary>
    public static SaveValue SaveDateTime(DateTime dateTime) => dateTime.Kind != DateTimeKind.Utc
        ? throw new InvalidTimeZoneException("DateTime should be UTC")
        : new SaveArray
        {
            dateTime.Year, dateTime.Month, dateTime.Day, dateTime.Hour, dateTime.Minute, dateTime.Second, dateTime.Millisecond,
        };

    /// <summary>Reads a date from its components or from ticks.</summary>
    public static DateTime LoadDateTime(SaveValue? value, DateTime defaultDate) => value switch
    {
        SaveNumber ticks => new DateTime((long)ticks, DateTimeKind.Utc),
        SaveArray a => new DateTime((int)a[0], (int)a[1], (int)a[2], (int)a[3], (int)a[4], (int)a[5], (int)a[6], DateTimeKind.Utc),
        _ => defaultDate,
    };

    /// <summary>Precision: milliseconds.</summary>
    public static SaveValue SaveTimeSpan(TimeSpan timeSpan) =>
        new SaveArray { timeSpan.Days, timeSpan.Hours, timeSpan.Minutes, timeSpan.Seconds, timeSpan.Milliseconds };

    /// <summary>
    /// A number counts ticks of 100 ns, so 10,000,000 is one second. The parts of an array are
    /// added up: 1, 2, 0, 0, 0 gives 26 hours. Negative spans work too, as their parts are negative
    /// or zero.
    /// </summary>
    public static TimeSpan LoadTimeSpan(SaveValue? value) => value switch
    {
        SaveNumber ticks => new TimeSpan((long)ticks),
        SaveArray a => new TimeSpan((int)a[0], (int)a[1], (int)a[2], (int)a[3], (int)a[4]),
        _ => TimeSpan.Zero,
    };
}
