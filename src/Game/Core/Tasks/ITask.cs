namespace Duskroll.Core.Tasks;

/// <summary>An operation that ends once: it completes, faults or is cancelled.</summary>
public interface ITask : IAwaited, IDisposable
{
    bool IsFinished { get; }

    bool IsCancelled { get; }

    /// <summary>True also when the task was cancelled.</summary>
    bool IsFaulted { get; }

    /// <summary>Reading it marks the exception as observed.</summary>
    Exception? Exception { get; }

    void Rethrow();

    void Cancel();
}
