using Duskroll.Engine.Physics;

namespace Duskroll.Battle.Sim.Staging;

/// <summary>A volume that sets events off when a tank drives into it.</summary>
public sealed class MapEventTrigger : Component
{
    private bool _done;

    /// <summary>Only the first tank sets them off.</summary>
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
        _done = Once;
    }

    protected override void OnCreated()
    {
        if (Get<BoxCollider>() is { } volume)
            volume.IsTrigger = true;
    }
}
