namespace Duskroll.Core.Tasks;

/// A task with a result.
public abstract class Task<T> : Task, ITask<T>
{
    private T? _result;

    public T Result
    {
        get => HasResult ? _result! : throw new InvalidOperationException("No result", Exception);
        protected set
        {
            lock (Gate)
            {
                if (HasResult)
                    throw new InvalidOperationException("Result already set");
                _result = value;
                HasResult = true;
            }
        }
    }

    private protected bool HasResult { get; private set; }

    /// Whether the task has not faulted and has a result other than none, zero, false or an empty record.
    public bool Valid => !IsFaulted && !EqualityComparer<T?>.Default.Equals(_result, default);
}
