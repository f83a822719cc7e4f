using System.Collections;

namespace Duskroll.Engine.Routines;

/// <summary>A coroutine owned by a component. Another coroutine that yields it waits until it ends, stops or fails.</summary>
public sealed class Routine : TimerQueue<Routine>.IEntry
{
    private readonly Stack<IEnumerator> _steps = new(2);
    private readonly Component _owner;
    private readonly Action<Routine>? _ended;
    private object? _awaited;
    private RoutineRunner? _runner;
    private List<Routine>? _waiters;
    private bool _running;
    private bool _stopped;

    internal Routine(Component owner, IEnumerator steps, Action<Routine>? ended)
    {
        _owner = owner;
        _ended = ended;
        _steps.Push(steps);
    }

    public bool IsDone { get; private set; }

    /// <summary>True when it ran to its end: neither stopped nor ended by an exception.</summary>
    public bool RanToEnd => IsDone && !_stopped && Error == null;

    /// <summary>The exception that ended it.</summary>
    public Exception? Error { get; private set; }

    internal RoutinePlace At { get; private set; }

    /// <summary>Game time at which it resumes, if it waits for a time.</summary>
    internal double Due { get; private set; }

    /// <summary>Its number in the order in which coroutines were started.</summary>
    internal long Order { get; set; }

    /// <summary>The frame in which it last ran: a coroutine that starts while others are being resumed isn't resumed again in the same
    /// frame.</summary>
    internal long SteppedIn { get; private set; }

    internal Component Owner => _owner;

    int TimerQueue<Routine>.IEntry.Slot { get; set; }

    /// <summary>Stops the coroutine. When called from inside it, the current step runs on to the next yield.</summary>
    public void Stop()
    {
        if (IsDone)
            return;
        _stopped = true;
        if (!_running)
            End();
    }

    internal void Start(RoutineRunner runner, long order, Clock clock)
    {
        (_runner, Order) = (runner, order);
        Advance(clock);
    }

    internal void Resume(Clock clock)
    {
        try
        {
            if (!IsOver(clock))
                return;
        }
        catch (Exception e)
        {
            Fail(e);
            End();
            return;
        }
        Advance(clock);
    }

    /// <summary>Registers this coroutine with the one that it awaits.</summary>
    internal void Sleep() => (((Routine)_awaited!)._waiters ??= []).Add(this);

    /// <summary>Allows this coroutine to resume in the current frame, because the one that it awaited has ended.</summary>
    internal void Wake() => SteppedIn = -1;

    private void Advance(Clock clock)
    {
        SteppedIn = clock.Frame;
        _awaited = null;
        _running = true;
        try
        {
            while (!_stopped && _steps.Count > 0)
            {
                var top = _steps.Peek();
                if (!top.MoveNext())
                {
                    Dispose(_steps.Pop());
                    continue;
                }
                if (_stopped)
                {
                    // The coroutine was stopped during its last step, so nobody waits for what that step yielded.
                    (top.Current as IAwaited)?.Abandon();
                    break;
                }
                if (top.Current is IEnumerator nested)
                {
                    _steps.Push(nested);
                    continue;
                }
                Await(top.Current, clock);
                if (_awaited is null or Wait || !IsOver(clock))
                {
                    _running = false;
                    return;
                }
            }
        }
        catch (Exception e)
        {
            Fail(e);
        }
        _running = false;
        End();
    }

    private void Fail(Exception error)
    {
        Error = error;
        if (_ended == null)
            Log.Error($"Error in a routine of {_owner}", error);
    }

    private void Await(object? awaited, Clock clock)
    {
        _awaited = awaited is Wait or Operation or Routine ? awaited : null;
        At = awaited is Routine ? RoutinePlace.Routine : RoutinePlace.Frame;
        if (awaited is Wait wait)
        {
            At = wait.At;
            Due = wait.Due(clock);
        }
    }

    private bool IsOver(Clock clock) => _awaited switch
    {
        Wait wait => wait.IsOver(clock, Due),
        Operation operation => operation.IsDone,
        Routine routine => routine.IsDone,
        _ => true,
    };

    private void End()
    {
        if (IsDone)
            return;
        IsDone = true;
        _runner?.Forget(this);
        while (_steps.TryPop(out var steps))
            AtEnd(() => Leave(steps));
        if (_ended != null)
            AtEnd(() => _ended(this));
        if (_waiters == null)
            return;
        foreach (var waiter in _waiters)
            waiter._runner!.Wake(waiter);
    }

    private void AtEnd(Action action)
    {
        try
        {
            action();
        }
        catch (Exception e)
        {
            Log.Error($"Error at the end of a routine of {_owner}", e);
        }
    }

    private static void Leave(IEnumerator steps)
    {
        if (steps is IAwaited awaited)
            awaited.Abandon();
        else
            Dispose(steps);
    }

    private static void Dispose(IEnumerator steps)
    {
        if (steps is IDisposable disposable and not IAwaited)
            disposable.Dispose();
    }
}
