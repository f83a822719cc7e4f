using Duskroll.Data;
using Duskroll.Engine.Models;
using Duskroll.Engine.Multiplayer;
using Duskroll.Engine.Physics;

namespace Duskroll.Battle.Sim;

/// <summary>Makes the object that a tank is in a battle: a chassis to run into things and to be hit, a turret to turn, and the
/// simulation. There is nothing to see on it; the model follows it.</summary>
public static class TankTemplate
{
    /// <summary>The chassis floats: a tank that stands must not touch the ground.</summary>
    private const float Clearance = 0.2f;

    /// <summary>Every tank is tall enough for the shells, which fly level.</summary>
    private const float LowestRoof = 1.6f;

    /// <summary>Registers the objects of all tanks that have none yet.</summary>
    public static void Register(IEnumerable<TankData> tanks, Templates templates)
    {
        foreach (var tank in tanks)
        {
            if (tank.Prefab == null)
                templates.Register(new Template($"Tanks/{tank.Name}", () => Make(TankDesigns.Current.Of(tank), tank.Mass).Object));
        }
    }

    public static TankController Make(TankDesign design, float mass)
    {
        var deck = design.Hull.Height;
        var roof = MathF.Max(deck + design.Turret.Height, LowestRoof);
        var tank = new SceneObject("Tank");
        var turret = new SceneObject("Turret") { LocalPosition = new Vector3(0, deck, 0) };
        var chassis = new SceneObject("Chassis") { Layer = Layers.Tank, Tag = TankController.ChassisTag };
        var box = chassis.Add(new BoxCollider
        {
            Size = new Vector3(design.Hull.Width, roof - Clearance, design.Hull.Length),
            Center = new Vector3(0, (roof + Clearance) / 2, 0),
        });
        tank.AddChild(turret);
        tank.AddChild(chassis);
        tank.Add(new NetworkObject());
        var body = tank.Add(new RigidBody { Mass = mass });
        return tank.Add(new TankController(turret, box, body));
    }
}
