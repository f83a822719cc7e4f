using Duskroll.Battle.Sim.Staging;
using Duskroll.Engine.Physics;

namespace Duskroll.Battle.Maps;

// Objects that tanks can knock over.
public sealed partial class BattleMap
{
    /// <summary>Average density in kilogrammes per cubic metre; low, since most objects are hollow.</summary>
    private const float Density = 60;

    /// <summary>Force in newtons per kilogramme from a standing tank; each metre per second adds ten times as much.</summary>
    private const float Push = 1.4f;

    /// <summary>Makes an object fall over on contact with a tank, without blocking it.</summary>
    private void MakeLoose(SceneObject item)
    {
        if (item.Get<BoxCollider>() is not { } box)
            return;
        item.Layer = Layers.ExplodingTank;
        var mass = MathF.Max(box.Size.X * box.Size.Y * box.Size.Z * Density, 5);
        // Tall, thin objects are fixed until they are hit.
        var isPost = box.Size.Y > 2.5f * box.Size.X;
        var body = item.Add(new RigidBody { Mass = mass, Drag = 0.2f, AngularDrag = 0.6f, Kinematic = isPost });
        var upperEdge = item.Position + new Vector3(0, box.Size.Y * 0.8f, 0);
        var trigger = new MapEventTrigger
        {
            Once = true,
            Events = [new ApplyForceMapEvent(body, upperEdge, new Vector3(0, 0, mass * Push))],
        };
        trigger.Object.Add(new BoxCollider { Center = box.Center, Size = box.Size });
        trigger.Object.Add(trigger.Events[0]);
        trigger.Object.SetPose(item.Position, item.Rotation);
        Object.AddChild(trigger.Object);
    }
}
