using System.Collections;

namespace Duskroll.Core.Tasks;

/// <summary>A task whose result is the first T that its routine yields, which ends the routine; else T's empty value.</summary>
public class CoroutineTask<T> : Task<T>
{
    private readonly Routine? _routine;

    /// <summary>The routine's first step runs now.</summary>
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
