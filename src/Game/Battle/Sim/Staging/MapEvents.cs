using Duskroll.Engine.Drawing;
using Duskroll.Engine.Physics;

namespace Duskroll.Battle.Sim.Staging;

/// <summary>Knocks an object over, with a force that grows with the tank's speed.</summary>
public sealed class ApplyForceMapEvent(RigidBody body, Vector3 place, Vector3 force) : MapEvent
{
    protected override void RunMapEvent(SceneObject tank, float velocity)
    {
        if (tank.Destroyed || !body.Exists())
            return;
        // Kinematic until now, so that it stood firmly.
        body.Kinematic = false;
        body.AddForceAt(tank.Forward * (force.Length() * ((10 * velocity) + 1)), place);
    }
}

[Unused]
public sealed class DestroySelfMapEvent : MapEvent
{
    protected override void RunMapEvent(SceneObject tank, float velocity) => Object.Destroy();
}

public sealed class SetActiveMapEvent(SceneObject target, bool active) : MapEvent
{
    protected override void RunMapEvent(SceneObject tank, float velocity) => target.Active = active;
}

public sealed class ParticleMapEvent(ParticleEffect particle) : MapEvent
{
    protected override void RunMapEvent(SceneObject tank, float velocity) => particle.Play();
}
