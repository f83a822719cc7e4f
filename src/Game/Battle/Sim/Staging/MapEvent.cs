using System.Collections;

namespace Duskroll.Battle.Sim.Staging;

/// <summary>Something that happens on a map when a tank sets it off. Each run shows its own; nothing is told over the network.</summary>
public abstract class MapEvent : Component
{
    /// <summary>Seconds from the trigger to the event.</summary>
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
