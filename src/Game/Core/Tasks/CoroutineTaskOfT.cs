using System.Collections;

namespace Duskroll.Core.Tasks;

/// <summary>A task that runs a routine until it yields a T, which is the result. If it never does, the result is T's default
/// value.</summary>
public class CoroutineTask<T> : Task<T>
{
    private readonly Routine? _routine;

    /// <summary>Runs the routine's first step immediately.</summary>
    public CoroutineTask(Component owner, IEnumerator routine) =>
        _routine = owner.StartRoutine(routine.Until<T>(result => Result = result), FinishAs);

    protected override void Finish(bool ranToCompletion)
    {
        if (!ranToCompletion)
            _routine?.Stop();
        else if (!HasResult)
            Result = default!;
        base.Finish(ranToCompletion);
    }
}
