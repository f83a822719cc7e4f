using System.Collections;
using System.Runtime.ExceptionServices;

namespace Duskroll.Core.Tasks;

/// <summary>An asynchronous operation: routines wait for it by yielding it, other code with a continuation. It may end on any thread, and
/// its continuations run on that thread.</summary>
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

    /// <summary>True when the task has succeeded: neither faulted nor refused.</summary>
    public virtual bool Valid => _finished && !IsFaulted;

    /// <summary>The task's exception, or a <see cref="RefusedException"/> when it ended without success. Null while it runs and after a
    /// success.</summary>
    public Exception? Failure => Exception ?? (_finished && !Valid ? new RefusedException() : null);

    public bool IsDisposed { get; private set; }

    object? IEnumerator.Current => null;

    /// <summary>Throws the task's exception with its original stack trace. Does nothing for a cancelled task.</summary>
    public void Rethrow() => _exceptionDispatchInfo?.Throw();

    public void Cancel()
    {
        if (!_finished)
            Finish(false);
    }

    /// <summary>Runs the continuation when the task ends, immediately if it has ended already.</summary>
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

    /// <summary>Like above, with the task as its own type.</summary>
    public D OnFinished<D>(Action<D> continuation) where D : Task
    {
        OnFinished((Task task) => continuation((D)task));
        return (D)this;
    }

    /// <summary>Runs the continuation only if the task succeeds. Failures are reported by the button that started it.</summary>
    public Task Then(Action continuation) => OnFinished((Task task) =>
    {
        if (task.Valid)
            continuation();
    });

    /// <summary>Cancels the task if it still runs. Throws when it has faulted and nobody has read its exception.</summary>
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

    /// <summary>Ends the task. Only the first call counts, from whatever thread.</summary>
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

    /// <summary>Ends the task with the result of its routine.</summary>
    private protected void FinishAs(Routine routine)
    {
        if (routine.Error != null)
            Throw(routine.Error);
        else
            Finish(routine.RanToEnd);
    }

    /// <summary>Returns whether an exception that nobody has read is reported.</summary>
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
