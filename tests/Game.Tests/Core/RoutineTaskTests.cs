/*
 * Checks routines that run as tasks on a component: how they end, fail, are cancelled, wait for
 * other tasks and share a lock. It also covers plain coroutines, the task updater and two timers.
 * StartTask runs a routine up to its first wait at once, and each call of Frame then moves the
 * host on by a thirtieth of a second. The routines write their steps to a shared log, so the tests
 * can check order and clean-up as well as the state of the task.
 */
using System.Collections;
using Duskroll.Core.Unused;

namespace Duskroll.Tests.Core;

public sealed class RoutineTaskTests : RunTest
{
    /// <summary>
    /// The component the routines belong to. Destroying its object cancels them.
    /// </summary>
    private readonly Component _owner;
    /// <summary>
    /// xUnit makes a new instance for each test, so the log starts empty.
    /// </summary>
    private readonly List<string> _log = [];

    public RoutineTaskTests()
    {
        _owner = Host.Scenes.Current.Add(new EventCaller());
    }

    [Fact]
    public void TheFirstResultEndsTheRoutine()
    {
        // Null and a physics step are only waits. The first value of the task's own type, here a
        // string, becomes the result, and the enumerator is then disposed: its finally block runs,
        // but the line after the yield does not.
        var task = _owner.StartTask<string>(Routine());
        Frame();
        Assert.False(task.IsFinished);
        Frame();
        Assert.Equal("found", task.Result);
        Assert.Equal(["cleaned"], _log);

        // A text is no int, so this routine runs out without a result. That is no fault: the task
        // is finished with the default 0, and only Valid tells that nothing was found.
        var without = _owner.StartTask<int>(new object?[] { null, "text" }.GetEnumerator());
        Frame();
        Frame();
        Assert.True(without is { IsFinished: true, IsFaulted: false, Result: 0, Valid: false });

        IEnumerator Routine()
        {
            try
            {
                yield return null;
                yield return Wait.PhysicsStep;
                yield return "found";
                _log.Add("never");
            }
            finally
            {
                _log.Add("cleaned");
            }
        }
    }

    [Fact]
    public void AnErrorInTheRoutineOrInWhatItRunsFaultsTheTask()
    {
        // Fail throws in its first step, which StartTask takes itself, so the exception is there
        // without a frame.
        var atOnce = _owner.StartTask(Fail());
        Assert.IsType<FormatException>(atOnce.Exception);
        // Outer waits one frame and then hands over another routine. The error of the inner one
        // faults the outer task, and the finally block of Outer still runs.
        var nested = _owner.StartTask<int>(Outer());
        Frame();
        Assert.IsType<FormatException>(nested.Exception);
        Assert.Equal(["cleaned"], _log);

        IEnumerator Outer()
        {
            try
            {
                yield return null;
                yield return Fail();
            }
            finally
            {
                _log.Add("cleaned");
            }
        }

        static IEnumerator Fail()
        {
            yield return int.Parse("no number");
        }
    }

    [Fact]
    public void CancellingCleansUpButLeavesWhatTheRoutineWaitsFor()
    {
        var awaited = new ActionTask();
        // The routine is already inside its try block when StartTask returns, which is why
        // cancelling it logs the clean-up at once, without a frame.
        var task = _owner.StartTask(WaitFor(awaited));
        task.Cancel();
        Assert.True(task.IsCancelled);
        Assert.Equal(["cleaned"], _log);
        // The awaited task may have other listeners, so it stays open. The two routines below wait
        // for the same one.
        Assert.False(awaited.IsFinished);

        var orphan = _owner.StartTask(WaitFor(awaited));
        _owner.Object.Destroy();
        Assert.True(orphan.IsCancelled);
        // On a destroyed owner a new task is cancelled from the start.
        Assert.True(_owner.StartTask(WaitFor(awaited)).IsCancelled);
    }

    [Fact]
    public void ARoutineGoesOnAfterAFaultedTaskAndNobodyDisposesIt()
    {
        var awaited = new ActionTask();
        var task = _owner.StartTask(WaitFor(awaited));
        // The error stays with the awaited task. The routine is merely resumed, so its own task is
        // not faulted.
        awaited.Throw(new InvalidOperationException("lost"));
        Frame();
        Assert.False(task.IsFaulted);
        Assert.Equal(["went on", "cleaned"], _log);
        // Waiting did not count as looking at the error, so disposing the awaited task still
        // raises it.
        Assert.Throws<Exception>(awaited.Dispose);
    }

    [Fact]
    public void TheLockServesRoutinesInTheOrderOfTheirTickets()
    {
        var gate = new Lock();
        var ends = "abcd".ToDictionary(c => c, _ => new ActionTask());
        // Starting the routines in the order a, b, c, d also fixes the order of their tickets.
        // Only a gets in at once.
        var tasks = ends.Keys.ToDictionary(c => c, c => _owner.StartTask(Hold(c)));
        Assert.Equal(["a in"], _log);
        // Routine b is stopped before its try block, so its finally block cannot give the ticket
        // back. The lock has to pass over it, and c follows a.
        tasks['b'].Cancel();
        Frame();
        Assert.Equal(["a in"], _log);
        tasks['a'].Cancel();
        Frame();
        Assert.Equal(["a in", "a out", "c in"], _log);
        ends['c'].Complete();
        Frame();
        Assert.Equal(["c out", "d in"], _log[^2..]);
        // Nobody is waiting any more, so the lock is free as soon as the finally block has run,
        // without a frame.
        tasks['d'].Cancel();
        Assert.False(gate.IsLocked);

        IEnumerator Hold(char name)
        {
            var ticket = gate.GetWaitTask();
            yield return ticket;
            _log.Add($"{name} in");
            try
            {
                yield return ends[name];
            }
            finally
            {
                // Logged before the ticket is given back, so that the entry of the next routine
                // cannot come first.
                _log.Add($"{name} out");
                ticket.Dispose();
            }
        }
    }

    [Fact]
    public void ARoutineThatIsStoppedWhileItAsksForTheLockDoesNotBlockIt()
    {
        var gate = new Lock();
        CoroutineTask? task = null;
        task = _owner.StartTask(Ask());
        Frame();
        Assert.True(task.IsCancelled);
        // For a ticket, MoveNext returns false once it need not wait any longer. A new ticket gets
        // through at once only if the stopped routine left none in its way.
        Assert.False(((IEnumerator)gate.GetWaitTask()).MoveNext());

        IEnumerator Ask()
        {
            // Lets StartTask return first, because the next line needs the variable that its
            // result is assigned to.
            yield return null;
            task!.Cancel();
            yield return gate.GetWaitTask();
        }
    }

    [Fact]
    public void ATicketThatDoesNotHoldTheLockCannotReleaseIt()
    {
        var gate = new Lock();
        IEnumerator first = gate.GetWaitTask(), second = gate.GetWaitTask();
        // The second ticket is asked first and still has to wait: the order of GetWaitTask counts,
        // not that of the polling.
        Assert.True(second.MoveNext());
        Assert.False(first.MoveNext());
        // Disposing the gate releases the current holder, so the second ticket gets the lock.
        // Disposing the first ticket afterwards must not take it away again.
        gate.Dispose();
        Assert.False(second.MoveNext());
        ((IDisposable)first).Dispose();
        Assert.True(gate.IsLocked);
    }

    [Fact]
    public void TheUpdaterDropsWhatIsDisposedAndKeepsWhatIsAddedMeanwhile()
    {
        var second = new Polling();
        // Registers a task while the updater is going through its tasks.
        var first = new Polling { OnUpdate = () => TaskUpdater.Register(second) };
        TaskUpdater.Register(first);
        Frame();
        // Otherwise the second task would be registered again in the next frame.
        first.OnUpdate = null;
        Frame();
        second.IsDisposed = true;
        Frame();
        // The first task is updated in all three frames. The second gets its first update in the
        // very frame that adds it, a further one in the next, and none once it is disposed.
        Assert.Equal((3, 2), (first.Updates, second.Updates));
    }

    [Fact]
    public void APlainCoroutineHandsOutItsValueOrItsError()
    {
        // The leading null delays the value by a frame, which leaves time to attach the handler.
        // The coroutine ends with 7, the first int, and does not go on to 8.
        var found = _owner.StartCoroutine<int>(new object?[] { null, 7, 8 }.GetEnumerator());
        var finished = 0;
        found.Finished += () => finished++;
        Assert.False(found.HasValue);
        Frame();
        Assert.Equal((7, 1), (found, finished));

        var cancelled = _owner.StartCoroutine<int>(WaitFor(new ActionTask()));
        cancelled.Cancel();
        Assert.True(cancelled.IsCancelled);
        Assert.Throws<OperationCanceledException>(() => cancelled.Value);
    }

    [Fact]
    public void TimersCountOnTheirOwnClocks()
    {
        var pauses = 0;
        var rings = 0;
        _owner.Object.Add(new TimeoutHandler { TimedOut = () => pauses++ });
        var timer = _owner.Object.Add(new TimerHandler { Time = 0.1f, Timer = () => rings++ });
        timer.Restart();
        foreach (var seconds in new[] { 4, 6 })
        {
            Host.SetPaused(true);
            // Moves the clock on without running a frame, as when the game is in the background.
            // Of the pauses of 4 and 6 seconds only one may raise TimedOut.
            Time.Advance(seconds);
            Host.SetPaused(false);
        }
        Assert.Equal(1, pauses);
        // Twenty frames last about 0.67 seconds, several times the 0.1 seconds of the timer, so a
        // timer that repeated itself would ring more than once.
        for (var i = 0; i < 20; i++)
            Frame();
        Assert.Equal(1, rings);
        timer.Restart();
        timer.Stop();
        Frame();
        Assert.Equal(1, rings);
    }

    /// <summary>
    /// Logs "went on" only if the routine is resumed after its wait, but "cleaned" also if it is
    /// stopped while waiting.
    /// </summary>
    private IEnumerator WaitFor(Task awaited)
    {
        try
        {
            yield return awaited;
            _log.Add("went on");
        }
        finally
        {
            _log.Add("cleaned");
        }
    }

    private void Frame() => Frame(1 / 30.0);

    private sealed class Polling : IUpdatableTask
    {
        public int Updates { get; private set; }

        public Action? OnUpdate { get; set; }

        public bool IsDisposed { get; set; }

        public void Update()
        {
            Updates++;
            OnUpdate?.Invoke();
        }
    }
}
