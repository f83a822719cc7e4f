using System.Collections;

namespace Duskroll.Core.Tasks;

/// <summary>A task that runs a routine. Cancelling it stops the routine; destroying the owner cancels it.</summary>
public class CoroutineTask : Task
{
    private readonly Routine? _routine;

    /// <summary>Runs the routine's first step immediately.</summary>
    public CoroutineTask(Component owner, IEnumerator routine) => _routine = owner.StartRoutine(routine, FinishAs);

    protected override void Finish(bool ranToCompletion)
    {
        if (!ranToCompletion)
            _routine?.Stop();
        base.Finish(ranToCompletion);
    }
}
