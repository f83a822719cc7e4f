namespace Duskroll.Engine;

/// Where in a frame a routine is resumed.
internal enum RoutinePlace { Frame, PhysicsStep, EndOfFrame }

/// Resumes a host's routines in the order of their start, and makes its delayed calls.
internal sealed class RoutineRunner
{
    private readonly List<Routine> _routines = [];
    private readonly List<DelayedCall> _calls = [];
    private int _passes;

    public Routine Start(Routine routine, Clock clock)
    {
        // Listed first, so that what its first step starts is resumed after it.
        _routines.Add(routine);
        routine.Advance(clock);
        return routine;
    }

    public void StopAll(Component owner)
    {
        for (int i = 0, count = _routines.Count; i < count; i++)
        {
            if (_routines[i].Owner == owner)
                _routines[i].Stop();
        }
    }

    public void Resume(RoutinePlace place, Clock clock)
    {
        _passes++;
        for (int i = 0, count = _routines.Count; i < count; i++)
        {
            var routine = _routines[i];
            if (routine.At == place && !routine.IsDone && (place != RoutinePlace.Frame || routine.SteppedIn != clock.Frame))
                routine.Resume(clock);
        }
        if (--_passes == 0 && place == RoutinePlace.EndOfFrame)
            _routines.RemoveAll(static r => r.IsDone);
    }

    public void Add(DelayedCall call) => _calls.Add(call);

    public void CancelAll(Component owner)
    {
        foreach (var call in _calls)
        {
            if (call.Owner == owner)
                call.Cancel();
        }
    }

    public void RunCalls(Clock clock)
    {
        for (int i = 0, count = _calls.Count; i < count; i++)
            _calls[i].Run(clock.Time);
        _calls.RemoveAll(static c => c.IsOver);
    }
}
