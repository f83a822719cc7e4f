using System.Collections;

namespace Duskroll.Battle.Sim.Staging;

/// <summary>An event on the map that a tank triggers. Purely visual: each client runs its own, without replication.</summary>
public abstract class MapEvent : Component
{
    /// <summary>Seconds between trigger and event.</summary>
    public float Delay { get; init; }

    public void RunEvent(SceneObject tank, float velocity) => StartRoutine(RunLater(tank, velocity));

    protected abstract void RunMapEvent(SceneObject tank, float velocity);

    private IEnumerator RunLater(SceneObject tank, float velocity)
    {
        if (Delay > 0)
            yield return Wait.Seconds(Delay);
        RunMapEvent(tank, velocity);
    }
}
