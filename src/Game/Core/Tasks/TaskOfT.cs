namespace Duskroll.Core.Tasks;

/// <summary>A task with a result.</summary>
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

    /// <summary>True when the task hasn't faulted and its result isn't the default value, such as null, 0 or false.</summary>
    public override bool Valid => !IsFaulted && !EqualityComparer<T?>.Default.Equals(_result, default);

    /// <summary>The result; the default value when the task has failed, was refused or still runs.</summary>
    public T? Outcome => Valid ? _result : default;

    /// <summary>Returns the result, or throws the task's <see cref="Task.Failure"/>.</summary>
    public T Demand() => Valid ? _result! : throw Failure ?? new InvalidOperationException("It isn't over yet");

    /// <summary>Runs the continuation with the result, only if the task succeeds.</summary>
    public Task<T> Then(Action<T> continuation)
    {
        OnFinished((Task _) =>
        {
            if (Valid)
                continuation(_result!);
        });
        return this;
    }
}
