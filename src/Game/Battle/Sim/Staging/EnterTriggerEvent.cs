/*
 * Turns the touches of a box collider into two callbacks, one for entering and one for leaving,
 * optionally for a single collider. It keeps no count, so with several colliders inside, each
 * raises its own calls.
 */
using Duskroll.Engine.Physics;

namespace Duskroll.Battle.Sim.Staging;

/// <summary>A trigger volume with callbacks.</summary>
public sealed class EnterTriggerEvent : Component, ITouchListener
{
    /// <summary>Limits the trigger to this collider; null for all.</summary>
    public Collider? Only { get; init; }

    public Action? Entered { get; set; }

    public Action? Left { get; set; }

    public void TriggerEntered(Collider own, Collider other)
    {
        if (Only == null || Only == other)
            Entered?.Invoke();
    }

    public void TriggerLeft(Collider own, Collider other)
    {
        if (Only == null || Only == other)
            Left?.Invoke();
    }

    protected override void OnCreated()
    {
        // Makes the volume report touches instead of blocking bodies.
        if (Get<BoxCollider>() is { } volume)
            volume.IsTrigger = true;
    }
}
