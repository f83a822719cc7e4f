/*
 * Checks TimeUtil's timers and date helpers against a clock that moves only when a test steps
 * frames. Listeners write what they are told with Note, and Taken hands over the notes made since
 * its last call, so each assertion covers only the steps just before it. The timer tests therefore
 * depend on the order of subscribing, stepping and taking, while the formatting and date tests
 * need no frames.
 */
using Duskroll.Services;
using Duskroll.Tests.Core;

namespace Duskroll.Tests.Services;

/// <summary>The test's clock starts on a Thursday at noon.</summary>
public sealed class TimeUtilTests : RunTest
{
    [Fact]
    public void AnHourIsToldOnceToAllWhoListen()
    {
        Frame();
        var first = TimeUtil.IntervalHour().Subscribe(new Listener<ValueTuple>(_ => Note("first")));
        // 3599 steps of one second stop just short of 13:00, and the ten steps further down cross
        // it.
        Frames(3599, 1);
        Assert.Empty(Taken());
        using (TimeUtil.IntervalHour().Subscribe(new Listener<ValueTuple>(_ => Note("second"))))
        {
            Frames(10, 1);
            Assert.Equal(["first", "second"], Taken());
        }
        first.Dispose();
        // This hour passes with nobody subscribed: second went with its using block and first was
        // disposed above.
        Frames(3600, 1);
        Assert.Empty(Taken());
        // A late subscriber gets a change that it missed at the next second.
        using var late = TimeUtil.IntervalHour().Subscribe(new Listener<ValueTuple>(_ => Note("late")));
        Frames(4, 0.3);
        Assert.Equal(["late"], Taken());
    }

    [Fact]
    public void SecondsAreToldAtOnce()
    {
        Frame();
        using var first = TimeUtil.IntervalRemainTime().Subscribe(new Listener<ValueTuple>(_ => Note("first")));
        using var second = TimeUtil.IntervalRemainTime().Subscribe(new Listener<ValueTuple>(_ => Note("second")));
        // No frame has passed yet, so these notes come from subscribing alone, and first is told
        // twice.
        Assert.Equal(["first", "first", "second"], Taken());
        Frames(4, 0.3);
        Assert.Equal(["first", "second"], Taken());
    }

    [Theory]
    [InlineData(false, "3 2 1 end")]
    [InlineData(true, "3 2")]
    public void ACountDownEndsAfterItsLastSecond(bool ignoreTimeScale, string told)
    {
        Frame();
        // Game time runs twice as fast as real time.
        Host.Clock.Scale = 2;
        using var count = TimeUtil.CountDown(3, ignoreTimeScale).Subscribe(new Listener<int>(left => Note($"{left}"), () => Note("end")));
        // 1.5 real seconds are 3 game seconds at double speed. The short extra frame carries the
        // sum past that limit whatever the rounding. In real time only 1.51 seconds have passed,
        // so the count is still at 2.
        Frames(15, 0.1);
        Frame(0.01);
        Assert.Equal(told, string.Join(' ', Taken()));
        // A count from zero tells no number and ends while subscribing.
        using var none = TimeUtil.CountDown(0, ignoreTimeScale).Subscribe(new Listener<int>(left => Note($"{left}"), () => Note("end")));
        Assert.Equal(["end"], Taken());
    }

    /// <summary>
    /// Zero units go only from the front and the end. One between two others stays, as in "01h 00m
    /// 05s", and a span of zero keeps "00s".
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0, "00s")]
    [InlineData(26, 5, 9, "26h 05m 09s")]
    [InlineData(1, 0, 5, "01h 00m 05s")]
    [InlineData(2, 30, 0, "02h 30m")]
    [InlineData(2, 0, 0, "02h")]
    [InlineData(0, 9, 30, "09m 30s")]
    [InlineData(0, 9, 0, "09m")]
    [InlineData(0, 0, 7, "07s")]
    public void EmptyUnitsAreLeftOut(int hours, int minutes, int seconds, string text) =>
        Assert.Equal(text, TimeUtil.ToTimeString(new TimeSpan(hours, minutes, seconds)));

    [Fact]
    public void DatesAreReadAndCounted()
    {
        // 30 February doesn't exist, and gives the default date instead of an exception.
        Assert.Equal((new DateTime(2026, 12, 24), default), (TimeUtil.ParseIntToDateTime(20261224), TimeUtil.ParseIntToDateTime(20260230)));
        // Seconds are rounded down, not towards zero: 1999 ms give 1, and -500 ms give -1.
        Assert.Equal(
            (1, -1),
            (TimeUtil.ToEpochSeconds(TimeUtil.Epoch.AddMilliseconds(1999)), TimeUtil.ToEpochSeconds(TimeUtil.Epoch.AddMilliseconds(-500))));
        var day = new DateTime(2026, 5, 1);
        // Ranges that only touch count as overlapping.
        Assert.True(TimeUtil.IsCollapsed(day, day.AddDays(1), day.AddDays(1), day.AddDays(2)));
        // The second start, day, has no end to pair with and is left out; otherwise it would
        // overlap.
        Assert.False(TimeUtil.IsCollapsedAny(day, day.AddDays(1), [day.AddDays(2), day], [day.AddDays(3)]));
    }

    private sealed class Listener<T>(Action<T> told, Action? ended = null) : IObserver<T>
    {
        public void OnNext(T value) => told(value);

        public void OnError(Exception error) => throw error;

        public void OnCompleted() => ended?.Invoke();
    }
}
