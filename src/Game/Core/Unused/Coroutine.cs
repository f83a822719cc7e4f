using System.Collections;

namespace Duskroll.Core.Unused;

/// <summary>A routine with a result. Unlike a task, it doesn't report unobserved exceptions.</summary>
public sealed class Coroutine<T>
{
    private Exception? _exception;
    private T? _value;

    internal Coroutine(Component owner, IEnumerator routine) =>
        InternalCoroutine = owner.StartRoutine(routine.Until<T>(Take), Ended);

    /// <summary>Raised once, when the routine has ended.</summary>
    public event Action? Finished;

    public Routine InternalCoroutine { get; }

    public bool HasValue { get; private set; }

    public bool IsCancelled => _exception is OperationCanceledException;

    /// <summary>Throws when the routine has failed or hasn't yielded a result yet.</summary>
    public T Value
    {
        get
        {
            if (_exception != null)
                throw _exception;
            return HasValue ? _value! : throw new InvalidOperationException();
        }
    }

    public void Cancel() => InternalCoroutine.Stop();

    public static implicit operator Routine(Coroutine<T> coroutine) => coroutine.InternalCoroutine;

    public static implicit operator T(Coroutine<T> coroutine) => coroutine.Value;

    private void Take(T value)
    {
        _value = value;
        HasValue = true;
    }

    private void Ended(Routine routine)
    {
        _exception = routine.Error ?? (routine.RanToEnd ? null : new OperationCanceledException());
        var finished = Finished;
        Finished = null;
        finished?.Invoke();
    }
}
