using System.Collections;

namespace Duskroll.Core.Tasks;

/// A task that ends when its routine does. Cancelling it stops the routine; it is cancelled when its owner goes.
public class CoroutineTask : Task
{
    private readonly Routine? _routine;

    /// The routine's first step runs now.
    public CoroutineTask(Component owner, IEnumerator routine) => _routine = owner.StartRoutine(routine, FinishAs);

    protected override void Finish(bool ranToCompletion)
    {
        if (!ranToCompletion)
            _routine?.Stop();
        base.Finish(ranToCompletion);
    }
}
