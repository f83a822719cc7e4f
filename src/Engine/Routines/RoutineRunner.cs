namespace Duskroll.Engine.Routines;

/// <summary>The coroutine scheduler: resumes coroutines in the order in which they were started, and runs delayed calls. Those that wait
/// for a time or another coroutine cost nothing per frame.</summary>
internal sealed class RoutineRunner(Clock clock)
{
    // Compensates for rounding errors in the sum of frame times.
    private const double Tolerance = 1e-6;

    private readonly Queue[] _queues = [new(), new(), new()];
    private readonly TimerQueue<Routine> _sleeping = new();
    private readonly TimerQueue<DelayedCall> _calls = new();
    private readonly List<DelayedCall> _due = [];
    private long _started;

    public void Start(Routine routine)
    {
        (routine.Owner.Routines ??= []).Add(routine);
        routine.Start(this, ++_started, clock);
        Schedule(routine);
    }

    /// <summary>Stops a component's current coroutines, but not those that they start while they end.</summary>
    public static void StopAll(Component owner)
    {
        if (owner.Routines is not { } routines)
            return;
        owner.Routines = null;
        foreach (var routine in routines)
            routine.Stop();
    }

    public void Resume(RoutinePlace place)
    {
        var queue = _queues[(int)place];
        if (place == RoutinePlace.Frame)
        {
            while (_sleeping.TryTake(clock.Time + Tolerance, out var routine))
                queue.Add(routine);
        }
        var running = queue.Begin();
        for (var i = 0; i < running.Count; i++)
        {
            var routine = running[i];
            if (routine.IsDone)
                continue;
            if (place != RoutinePlace.Frame || routine.SteppedIn != clock.Frame)
                routine.Resume(clock);
            Schedule(routine);
        }
        queue.End();
    }

    /// <summary>Resumes a coroutine whose awaited coroutine has ended: in the current pass if there is one, otherwise in the
    /// next.</summary>
    public void Wake(Routine routine)
    {
        routine.Wake();
        _queues[(int)RoutinePlace.Frame].AddNow(routine);
    }

    public void Forget(Routine routine)
    {
        routine.Owner.Routines?.Remove(routine);
        if (routine.At == RoutinePlace.Time)
            _sleeping.Remove(routine);
    }

    public void Add(DelayedCall call, float delay)
    {
        (call.Owner.Calls ??= []).Add(call);
        call.Due = clock.Time + delay;
        _calls.Add(call, call.Due);
    }

    public static void CancelAll(Component owner)
    {
        if (owner.Calls is not { } calls)
            return;
        owner.Calls = null;
        foreach (var call in calls)
            call.Cancel();
    }

    public void Forget(DelayedCall call)
    {
        call.Owner.Calls?.Remove(call);
        _calls.Remove(call);
    }

    public void RunCalls()
    {
        while (_calls.TryTake(clock.Time + Tolerance, out var call))
            _due.Add(call);
        for (var i = 0; i < _due.Count; i++)
        {
            if (_due[i].Run(clock.Time))
                _calls.Add(_due[i], _due[i].Due);
        }
        _due.Clear();
    }

    private void Schedule(Routine routine)
    {
        if (routine.IsDone)
            return;
        switch (routine.At)
        {
            case RoutinePlace.Time:
                _sleeping.Add(routine, routine.Due);
                break;
            case RoutinePlace.Routine:
                routine.Sleep();
                break;
            default:
                _queues[(int)routine.At].Add(routine);
                break;
        }
    }

    /// <summary>The coroutines that are resumed in one phase of the frame. Those added during a pass wait for the next one.</summary>
    private sealed class Queue
    {
        private List<Routine> _waiting = [];
        private List<Routine> _running = [];
        private bool _isRunning;
        private bool _inOrder = true;

        public void Add(Routine routine)
        {
            _inOrder &= _waiting.Count == 0 || _waiting[^1].Order < routine.Order;
            _waiting.Add(routine);
        }

        public void AddNow(Routine routine)
        {
            if (_isRunning)
                _running.Add(routine);
            else
                Add(routine);
        }

        public List<Routine> Begin()
        {
            (_waiting, _running) = (_running, _waiting);
            if (!_inOrder)
                _running.Sort(static (a, b) => a.Order.CompareTo(b.Order));
            _isRunning = _inOrder = true;
            return _running;
        }

        public void End()
        {
            _running.Clear();
            _isRunning = false;
        }
    }
}
