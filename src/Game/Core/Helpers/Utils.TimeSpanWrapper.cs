/*
 * Stores a duration as separate whole numbers and converts implicitly from and to TimeSpan, adding
 * the components up on the way back.
 */
namespace Duskroll.Core.Helpers;

public static partial class Utils
{
    /// <summary>Serializable form of a duration. Components may exceed their usual range, like 90 minutes.</summary>
    [Unused]
    public struct TimeSpanWrapper
    {
        private int _days;
        private int _hours;
        private int _minutes;
        private int _seconds;
        private int _milliseconds;

        public static implicit operator TimeSpan(TimeSpanWrapper time) =>
            TimeSpan.FromDays(time._days) + TimeSpan.FromHours(time._hours) + TimeSpan.FromMinutes(time._minutes)
            + TimeSpan.FromSeconds(time._seconds) + TimeSpan.FromMilliseconds(time._milliseconds);

        /// <summary>
        /// Splits 36.5 hours into 1 day, 12 hours and 30 minutes. Fractions of a millisecond are
        /// lost; a negative duration gives negative components, which add up again.
        /// </summary>
        public static implicit operator TimeSpanWrapper(TimeSpan time) => new()
        {
            _days = time.Days,
            _hours = time.Hours,
            _minutes = time.Minutes,
            _seconds = time.Seconds,
            _milliseconds = time.Milliseconds,
        };
    }
}
