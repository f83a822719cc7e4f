using System.Collections;
using System.Runtime.ExceptionServices;

namespace Duskroll.Core.Tasks;

/// <summary>An operation that others wait for: a routine by yielding it, other code by a continuation. It may end on any thread;
/// its continuations run there.</summary>
public abstract class Task : ITask
{
    private protected readonly System.Threading.Lock Gate = new();
    private List<Action<Task>>? _onFinished;
    private ExceptionDispatchInfo? _exceptionDispatchInfo;
    private Exception? _exception;
    private volatile bool _finished;
    private bool _ranToCompletion;
    private bool _exceptionObserved;

    ~Task() => Dispose(false);

    public bool IsFinished => _finished;

    public bool IsCancelled => _finished && !_ranToCompletion && _exception is OperationCanceledException;

    public bool IsFaulted => _exception != null;

    public Exception? Exception
    {
        get
        {
            _exceptionObserved |= _exception != null;
            return _exception;
        }
    }

    /// <summary>Whether it has brought what it was for: it is over, and neither a fault nor a refusal ended it.</summary>
    public virtual bool Valid => _finished && !IsFaulted;

    /// <summary>Why it brought nothing: its fault, or that it was refused. None while it runs.</summary>
    public Exception? Failure => Exception ?? (_finished && !Valid ? new RefusedException() : null);

    public bool IsDisposed { get; private set; }

    object? IEnumerator.Current => null;

    /// <summary>Raises the fault again, with the trace of where it first happened. Cancelled tasks raise nothing.</summary>
    public void Rethrow() => _exceptionDispatchInfo?.Throw();

    public void Cancel()
    {
        if (!_finished)
            Finish(false);
    }

    /// <summary>Runs the continuation when the task ends; at once, when it has ended.</summary>
    public Task OnFinished(Action<Task> continuation)
    {
        lock (Gate)
        {
            if (!_finished)
            {
                (_onFinished ??= []).Add(continuation);
                return this;
            }
        }
        continuation(this);
        return this;
    }

    /// <summary>The same for a continuation that takes the task as its own class.</summary>
    public D OnFinished<D>(Action<D> continuation) where D : Task
    {
        OnFinished((Task task) => continuation((D)task));
        return (D)this;
    }

    /// <summary>Runs the continuation only when the task brings what it was for. Who pressed a button is told by that of all
    /// else.</summary>
    public Task Then(Action continuation) => OnFinished((Task task) =>
    {
        if (task.Valid)
            continuation();
    });

    /// <summary>Cancels a task that still runs, and raises a fault that nobody has looked at.</summary>
    public void Dispose()
    {
        if (!_finished)
            Finish(false);
        try
        {
            Dispose(true);
        }
        finally
        {
            GC.SuppressFinalize(this);
        }
    }

    bool IEnumerator.MoveNext() => !_finished;

    void IEnumerator.Reset() => throw new NotSupportedException();

    /// <summary>Ends the task, unless it has ended. The first to end it wins, whatever thread it comes from.</summary>
    protected virtual void Finish(bool ranToCompletion)
    {
        List<Action<Task>>? continuations;
        lock (Gate)
        {
            if (_finished)
                return;
            _ranToCompletion = ranToCompletion && _exception == null;
            if (!_ranToCompletion)
                _exception ??= new OperationCanceledException();
            (continuations, _onFinished) = (_onFinished, null);
            _finished = true;
        }
        if (continuations == null)
            return;
        foreach (var continuation in continuations)
            continuation(this);
    }

    protected virtual void Throw(Exception error)
    {
        lock (Gate)
        {
            if (_finished || _exception != null)
                return;
            _exception = error;
            _exceptionDispatchInfo = ExceptionDispatchInfo.Capture(error);
        }
        Finish(false);
    }

    /// <summary>Ends the task the way the routine ended that it stands for.</summary>
    private protected void FinishAs(Routine routine)
    {
        if (routine.Error != null)
            Throw(routine.Error);
        else
            Finish(routine.RanToEnd);
    }

    /// <summary>Whether a fault that nobody has looked at is worth a report.</summary>
    protected virtual bool ShouldObserveException(Exception error) => error is not (OperationCanceledException or RefusedException);

    protected virtual void Dispose(bool disposing)
    {
        if (IsDisposed)
            return;
        IsDisposed = true;
        if (_exceptionObserved || _exception == null || !ShouldObserveException(_exception))
            return;
        var unobserved = new Exception("Unobserved exception", _exception);
        if (disposing)
            throw unobserved;
        Log.Error(GetType().Name, unobserved);
    }
}
