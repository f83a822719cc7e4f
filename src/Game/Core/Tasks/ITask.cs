namespace Duskroll.Core.Tasks;

/// <summary>Something that ends once: it runs to completion, faults or is cancelled.</summary>
public interface ITask : IAwaited, IDisposable
{
    bool IsFinished { get; }

    bool IsCancelled { get; }

    /// <summary>True for a cancelled task, too.</summary>
    bool IsFaulted { get; }

    /// <summary>Reading it counts as having looked at the fault.</summary>
    Exception? Exception { get; }

    void Rethrow();

    void Cancel();
}
