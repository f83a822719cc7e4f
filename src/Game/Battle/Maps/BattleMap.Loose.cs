using Duskroll.Battle.Sim.Staging;
using Duskroll.Engine.Physics;

namespace Duskroll.Battle.Maps;

// What can be knocked over.
public sealed partial class BattleMap
{
    /// <summary>Kilogrammes in a cubic metre: things are mostly air.</summary>
    private const float Density = 60;

    /// <summary>Newtons for each kilogramme from a tank that stands; one that drives gives ten times that for each metre a
    /// second.</summary>
    private const float Push = 1.4f;

    /// <summary>Makes a thing that falls over when a tank comes, and rolls away from it without holding it up.</summary>
    private void Loosen(SceneObject item)
    {
        if (item.Get<BoxCollider>() is not { } box)
            return;
        item.Layer = Layers.ExplodingTank;
        var mass = MathF.Max(box.Size.X * box.Size.Y * box.Size.Z * Density, 5);
        // What is tall and thin stands fast until it is hit.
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
