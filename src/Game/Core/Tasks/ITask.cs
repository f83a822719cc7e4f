namespace Duskroll.Core.Tasks;

/// Something that ends once: it runs to completion, faults or is cancelled.
public interface ITask : IAwaited, IDisposable
{
    bool IsFinished { get; }

    bool IsCancelled { get; }

    /// True for a cancelled task, too.
    bool IsFaulted { get; }

    /// Reading it counts as having looked at the fault.
    Exception? Exception { get; }

    void Rethrow();

    void Cancel();
}
