using Duskroll.Data;
using Duskroll.Engine.Models;
using Duskroll.Engine.Multiplayer;
using Duskroll.Engine.Physics;

namespace Duskroll.Battle.Sim;

/// <summary>Creates the simulated object of a tank: chassis, turret and controller. The model is separate and follows it.</summary>
public static class TankTemplate
{
    /// <summary>Distance of the chassis from the ground in metres, so that a standing tank doesn't touch it.</summary>
    private const float Clearance = 0.2f;

    /// <summary>Minimum height in metres: shots fly level and must hit every tank.</summary>
    private const float LowestRoof = 1.6f;

    /// <summary>Registers templates for all tanks without one.</summary>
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
