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

    /// <summary>Whether the task has not faulted and has a result other than none, zero, false or an empty record.</summary>
    public override bool Valid => !IsFaulted && !EqualityComparer<T?>.Default.Equals(_result, default);

    /// <summary>What it brought; none, zero or false when it failed, was refused or still runs.</summary>
    public T? Outcome => Valid ? _result : default;

    /// <summary>What it brought, or else its failure is raised: for the steps of what a button began.</summary>
    public T Demand() => Valid ? _result! : throw Failure ?? new InvalidOperationException("It isn't over yet");

    /// <summary>Runs the continuation only when the task brings what it was for.</summary>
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
