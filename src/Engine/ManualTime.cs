/*
 * Keeps a clock that stands still until Advance is called. Advance repeatedly picks the earliest
 * timer due by the target time, moves the clock to that moment and runs the callback on the
 * calling thread, then sets the clock to the target. One lock guards the elapsed time and the
 * timer list; it is released before a callback runs, so other threads can use the clock meanwhile.
 */
using System.Threading;
using System.Threading.Tasks;

namespace Duskroll.Engine;

/// <summary>A time provider for tests: time only passes with <see cref="Advance(TimeSpan)"/>.</summary>
[ForTests]
public sealed class ManualTime(DateTimeOffset start) : TimeProvider
{
    private readonly Lock _lock = new();
    private readonly List<ManualTimer> _timers = [];
    private TimeSpan _passed;

    public ManualTime() : this(new DateTimeOffset(2026, 1, 1, 12, 0, 0, TimeSpan.Zero))
    {
    }

    /// <summary>Raised before the time advances, on the thread that advances it, so that a test can wait for others that use this
    /// clock.</summary>
    public event Action? Advancing;

    /// <summary>
    /// Makes one timestamp unit equal one TimeSpan tick, which lets GetTimestamp return the elapsed
    /// ticks unconverted.
    /// </summary>
    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    public override TimeZoneInfo LocalTimeZone => Zone;

    public TimeZoneInfo Zone { get; set; } = TimeZoneInfo.Utc;

    public override DateTimeOffset GetUtcNow() => start + Offset + Passed;

    /// <summary>Shifts the calendar, as if the system clock had been set; timers and elapsed time don't change.</summary>
    public TimeSpan Offset { get; set; }

    public override long GetTimestamp() => Passed.Ticks;

    private TimeSpan Passed
    {
        get
        {
            lock (_lock)
                return _passed;
        }
    }

    public void Advance(double seconds) => Advance(TimeSpan.FromTicks((long)Math.Round(seconds * TimeSpan.TicksPerSecond)));

    /// <summary>Advances the time and fires the timers that become due, in order.</summary>
    public void Advance(TimeSpan time)
    {
        Advancing?.Invoke();
        // Fixed before the loop, so timers that callbacks add fire in this call too if they are
        // due by then.
        var end = Passed + time;
        while (true)
        {
            ManualTimer? due;
            lock (_lock)
            {
                due = FirstDue(end);
                // From 0, advancing 25 s with a timer every 10 s stops the clock at 10 and 20,
                // then at 25. A timer that is already overdue fires without turning the clock
                // back.
                _passed = due == null ? end : due.Due > _passed ? due.Due : _passed;
            }
            if (due == null)
                return;
            due.Fire();
        }
    }

    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period)
    {
        var timer = new ManualTimer(this, callback, state);
        timer.Change(dueTime, period);
        return timer;
    }

    /// <summary>
    /// The caller must hold the lock. On equal due times the timer that comes first in the list
    /// wins.
    /// </summary>
    private ManualTimer? FirstDue(TimeSpan end)
    {
        ManualTimer? first = null;
        foreach (var timer in _timers)
        {
            if (timer.Due <= end && (first == null || timer.Due < first.Due))
                first = timer;
        }
        return first;
    }

    private sealed class ManualTimer(ManualTime time, TimerCallback callback, object? state) : ITimer
    {
        private TimeSpan _period;

        public TimeSpan Due { get; private set; }

        /// <summary>
        /// A negative due time, such as Timeout.InfiniteTimeSpan, leaves the timer stopped. Zero
        /// doesn't fire here but in the next Advance.
        /// </summary>
        public bool Change(TimeSpan dueTime, TimeSpan period)
        {
            lock (time._lock)
            {
                // Removing first keeps the timer from being listed twice.
                time._timers.Remove(this);
                _period = period;
                if (dueTime < TimeSpan.Zero)
                    return true;
                Due = time._passed + dueTime;
                time._timers.Add(this);
                return true;
            }
        }

        /// <summary>
        /// Reschedules before the callback, so that a Change or Dispose inside the callback has the
        /// last word. The next time counts from Due, not from the clock, which avoids drift.
        /// </summary>
        public void Fire()
        {
            lock (time._lock)
            {
                if (_period > TimeSpan.Zero)
                    Due += _period;
                else
                    time._timers.Remove(this);
            }
            callback(state);
        }

        public void Dispose()
        {
            lock (time._lock)
                time._timers.Remove(this);
        }

        public ValueTask DisposeAsync()
        {
            Dispose();
            return ValueTask.CompletedTask;
        }
    }
}
