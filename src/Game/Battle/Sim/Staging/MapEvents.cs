using Duskroll.Engine.Drawing;
using Duskroll.Engine.Physics;

namespace Duskroll.Battle.Sim.Staging;

/// <summary>Pushes a thing over, the harder the faster the tank is.</summary>
public sealed class ApplyForceMapEvent(RigidBody body, Vector3 place, Vector3 force) : MapEvent
{
    protected override void RunMapEvent(SceneObject tank, float velocity)
    {
        if (tank.Destroyed || !body.Exists())
            return;
        // Until now it stood as if it were part of the ground.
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
