/*
 * Offers local time, date helpers and timed observables. The hour, day and second streams are
 * created on first request and kept in a Streams object of the current host, so their subscribers
 * share one timer per stream. SecondStream runs that timer from the first Subscribe until the last
 * subscription is disposed, and its subclasses decide in OnSecond whether to Tell the observers.
 * CountDownStream stands apart: it starts a routine for each subscriber.
 */
using System.Collections;
using System.Globalization;

namespace Duskroll.Services;

/// <summary>Local time, and observables that emit every hour, day or second.</summary>
public static class TimeUtil
{
    public static readonly DateTime Epoch = DateTime.UnixEpoch;

    public static DateTime Now => Host.Current.Clock.LocalNow;

    /// <summary>
    /// Belongs to the host rather than to a static field, so another host gets its own streams.
    /// </summary>
    private static Streams Shared => Host.Current.Get<Streams>();

    /// <summary>Emits when a new day begins.</summary>
    [Unused]
    public static IObservable<ValueTuple> IntervalDay() => Shared.Day ??= new ChangeStream(static () => (int)Now.DayOfWeek);

    /// <summary>Emits when a new hour begins.</summary>
    public static IObservable<ValueTuple> IntervalHour() => Shared.Hour ??= new ChangeStream(static () => Now.Hour);

    /// <summary>Emits immediately on subscription, and then every second.</summary>
    [Unused]
    public static IObservable<ValueTuple> IntervalRemainTime() => Shared.RemainTime ??= new RemainTimeStream();

    /// <summary>Counts down seconds to 1 and completes. Each subscriber has its own countdown.</summary>
    [Unused]
    public static IObservable<int> CountDown(int CountTime, bool ignoreTimeScale) => new CountDownStream(CountTime, ignoreTimeScale);

    /// <summary>Replaces the observables of days and seconds for later subscribers.</summary>
    [Unused]
    public static void DomainCleanup() => (Shared.Day, Shared.RemainTime) = (null, null);

    /// <summary>
    /// Accepts negative numbers of days: -1 gives the start of the previous day.
    /// </summary>
    [Unused]
    public static DateTime Midnight(DateTime date, int addDays) => date.Date.AddDays(addDays);

    [Unused]
    public static DateTime MidnightFromToday(int addDays) => Midnight(Now, addDays);

    /// <summary>Formats a duration without trailing empty units: "01h 00m 05s", "02h", "09m 30s".</summary>
    [Unused]
    public static string ToTimeString(TimeSpan time) =>
        time <= TimeSpan.Zero ? "00s"
        : time.TotalDays >= 1 ? $"{(int)time.TotalHours:D2}h {time:mm}m {time:ss}s"
        : time.ToString(
            time switch
            {
                { TotalHours: >= 1, Seconds: not 0 } => "hh'h 'mm'm 'ss's'",
                { TotalHours: >= 1, Minutes: not 0 } => "hh'h 'mm'm'",
                { TotalHours: >= 1 } => "hh'h'",
                { TotalMinutes: >= 1, Seconds: not 0 } => "mm'm 'ss's'",
                { TotalMinutes: >= 1 } => "mm'm'",
                _ => "ss's'",
            },
            CultureInfo.InvariantCulture);

    /// <summary>
    /// Both ends belong to the period, so periods that only touch count as overlapping in
    /// IsCollapsed.
    /// </summary>
    [Unused]
    public static bool IsInside(DateTime date, DateTime min, DateTime max) => min <= date && date <= max;

    /// <summary>Returns whether two periods overlap, including their ends.</summary>
    [Unused]
    public static bool IsCollapsed(DateTime aStart, DateTime aEnd, DateTime bStart, DateTime bEnd) =>
        IsInside(bStart, aStart, aEnd) || IsInside(bEnd, aStart, aEnd) || IsInside(aStart, bStart, bEnd) || IsInside(aEnd, bStart, bEnd);

    /// <summary>
    /// The two lists are paired by position. Surplus entries of the longer one are ignored.
    /// </summary>
    [Unused]
    public static bool IsCollapsedAny(DateTime start, DateTime end, IEnumerable<DateTime> startList, IEnumerable<DateTime> endList) =>
        startList.Zip(endList).Any(other => IsCollapsed(start, end, other.First, other.Second));

    /// <summary>Parses a date from a number like 20261224. Returns the default value when it is invalid.</summary>
    [Unused]
    public static DateTime ParseIntToDateTime(int date) =>
        DateTime.TryParseExact(
            date.ToString(CultureInfo.InvariantCulture), "yyyyMMdd", CultureInfo.InvariantCulture, DateTimeStyles.None, out var day)
            ? day
            : default;

    [Unused]
    public static long GetEpochTimestamp() => ToEpochSeconds(Host.Current.Clock.UtcNow);

    /// <summary>Ignores the time zone.</summary>
    [Unused]
    public static long ToEpochSeconds(DateTime timestamp) =>
        (long)decimal.Floor((timestamp.Ticks - Epoch.Ticks) / (decimal)TimeSpan.TicksPerSecond);

    /// <summary>
    /// Inverse of ToEpochSeconds for whole seconds. The result is in UTC, since Epoch is.
    /// </summary>
    [Unused]
    public static DateTime FromEpochSeconds(long totalSeconds) => Epoch.AddSeconds(totalSeconds);

    private sealed class Streams
    {
        public ChangeStream? Day { get; set; }

        public ChangeStream? Hour { get; set; }

        public RemainTimeStream? RemainTime { get; set; }
    }

    /// <summary>A timer shared by all subscribers. It is stopped while there are none.</summary>
    private abstract class SecondStream : IObservable<ValueTuple>
    {
        private readonly List<IObserver<ValueTuple>> _observers = [];
        private DelayedCall? _timer;

        public virtual IDisposable Subscribe(IObserver<ValueTuple> observer)
        {
            // Added before OnBegun runs, so that a Tell from there reaches the new observer too.
            _observers.Add(observer);
            if (_timer == null)
            {
                _timer = App.Instance.Every(1, 1, OnSecond);
                OnBegun();
            }
            return new Subscription(() => Leave(observer));
        }

        protected abstract void OnBegun();

        protected abstract void OnSecond();

        protected void Tell()
        {
            // Iterates over a copy, since an observer may subscribe or dispose its subscription
            // during OnNext, which would break enumeration of the list itself.
            foreach (var observer in _observers.ToArray())
                observer.OnNext(default);
        }

        private void Leave(IObserver<ValueTuple> observer)
        {
            // Nothing is removed when the observer has already left, and the timer must go on
            // while others remain.
            if (!_observers.Remove(observer) || _observers.Count > 0)
                return;
            _timer?.Cancel();
            // Null makes the next Subscribe start a new timer and call OnBegun again.
            _timer = null;
        }
    }

    /// <summary>A change that happened while there were no subscribers is emitted in the first second.</summary>
    private sealed class ChangeStream(Func<int> read) : SecondStream
    {
        /// <summary>
        /// Read when the stream is created, not at the first subscription. A stream created at 9
        /// o'clock and subscribed to at 11 starts with 9, reads 11 in the first second and emits.
        /// </summary>
        private readonly int _first = read();
        private int _last;

        protected override void OnBegun() => _last = _first;

        protected override void OnSecond()
        {
            // Only a difference counts, so a jump of the clock from 13 to 16 emits once, and so
            // does a step back.
            if (read() is var now && now == _last)
                return;
            _last = now;
            Tell();
        }
    }

    private sealed class RemainTimeStream : SecondStream
    {
        public override IDisposable Subscribe(IObserver<ValueTuple> observer)
        {
            // The shared timer may already be running, in which case OnBegun isn't called, so a
            // later subscriber gets its immediate value here.
            observer.OnNext(default);
            return base.Subscribe(observer);
        }

        protected override void OnBegun() => Tell();

        protected override void OnSecond() => Tell();
    }

    private sealed class CountDownStream(int seconds, bool ignoreTimeScale) : IObservable<int>
    {
        private double Time => ignoreTimeScale ? Host.Current.Clock.UnscaledTime : Host.Current.Clock.Time;

        /// <summary>
        /// The countdown starts at once. Disposing stops the routine, so an unfinished countdown
        /// then ends without OnCompleted.
        /// </summary>
        public IDisposable Subscribe(IObserver<int> observer) => new Subscription(App.Instance.StartRoutine(Count(observer)).Stop);

        private IEnumerator Count(IObserver<int> observer)
        {
            var start = Time;
            // With 3 seconds, it emits 3, 2 and 1 at 0, 1 and 2 seconds, and completes at 3. With
            // zero or less, it completes without emitting a number.
            for (var passed = 0; passed < seconds;)
            {
                observer.OnNext(seconds - passed);
                passed++;
                // Waits for a time counted from the start rather than from the previous step, so
                // delays of single frames don't add up.
                yield return Wait.Until(() => Time >= start + passed);
            }
            observer.OnCompleted();
        }
    }

    private sealed class Subscription(Action end) : IDisposable
    {
        public void Dispose() => end();
    }
}
