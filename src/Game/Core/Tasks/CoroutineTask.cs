using System.Collections;

namespace Duskroll.Core.Tasks;

/// <summary>A task that ends when its routine does. Cancelling it stops the routine; it is cancelled when its owner goes.</summary>
public class CoroutineTask : Task
{
    private readonly Routine? _routine;

    /// <summary>The routine's first step runs now.</summary>
    public CoroutineTask(Component owner, IEnumerator routine) => _routine = owner.StartRoutine(routine, FinishAs);

    protected override void Finish(bool ranToCompletion)
    {
        if (!ranToCompletion)
            _routine?.Stop();
        base.Finish(ranToCompletion);
    }
}
