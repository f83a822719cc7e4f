/*
 * Starts its listed map events for a tank, optionally only the first time, and on creation turns
 * the object's box collider into a trigger volume.
 */
using Duskroll.Engine.Physics;

namespace Duskroll.Battle.Sim.Staging;

/// <summary>A volume that triggers events when a tank enters.</summary>
public sealed class MapEventTrigger : Component
{
    private bool _done;

    /// <summary>True to trigger only once.</summary>
    public bool Once { get; init; }

    public IReadOnlyList<MapEvent> Events { get; init; } = [];

    public void RunEvent(SceneObject tank, float velocity)
    {
        if (_done)
            return;
        foreach (var item in Events)
        {
            if (item.Exists())
                item.RunEvent(tank, velocity);
        }
        // Stays false unless Once is set, so later calls run the events again.
        _done = Once;
    }

    protected override void OnCreated()
    {
        if (Get<BoxCollider>() is { } volume)
            volume.IsTrigger = true;
    }
}
