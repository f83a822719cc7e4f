using Duskroll.Engine.Drawing;
using Duskroll.Engine.Physics;

namespace Duskroll.Engine.Models;

/// <summary>A part that an explosion throws off. Stays invisible and follows the real part until its body is simulated.</summary>
internal sealed class Debris(MeshRenderer renderer, RigidBody body, SceneObject? source) : Component
{
    protected override void OnCreated() => renderer.Enabled = false;

    protected override void OnAfterFrame()
    {
        var thrown = !body.Kinematic;
        if (renderer.Enabled != thrown)
            renderer.Enabled = thrown;
        if (!thrown && source is { ActiveInScene: true } && (source.Rotation != Object.Rotation || source.Position != Object.Position))
            Object.SetPose(source.Position, source.Rotation);
    }
}
