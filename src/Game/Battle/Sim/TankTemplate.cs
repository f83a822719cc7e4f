using Duskroll.Engine.Multiplayer;
using Duskroll.Engine.Physics;

namespace Duskroll.Battle.Sim;

/// Makes the object that a tank is in a battle: a chassis to run into things and to be hit, a turret to turn, and the
/// simulation. There is nothing to see on it; the model follows it.
public static class TankTemplate
{
    /// The chassis floats: a tank that stands must not touch the ground.
    private const float Clearance = 0.2f;

    /// Every tank is tall enough for the shells, which fly level.
    private const float LowestRoof = 1.6f;

    /// Size is the tank's with its turret, without the gun.
    public static TankController Make(Vector3 size, float mass)
    {
        var roof = MathF.Max(size.Y, LowestRoof);
        var tank = new SceneObject("Tank");
        var turret = new SceneObject("Turret") { LocalPosition = new Vector3(0, roof * 0.7f, 0) };
        var chassis = new SceneObject("Chassis") { Layer = Layers.Tank, Tag = TankController.ChassisTag };
        var box = chassis.Add(new BoxCollider
        {
            Size = new Vector3(size.X, roof - Clearance, size.Z),
            Center = new Vector3(0, (roof + Clearance) / 2, 0),
        });
        tank.AddChild(turret);
        tank.AddChild(chassis);
        tank.Add(new NetworkObject());
        var body = tank.Add(new RigidBody { Mass = mass });
        return tank.Add(new TankController(turret, box, body));
    }
}
