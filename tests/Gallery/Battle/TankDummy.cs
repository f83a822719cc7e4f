/*
 * Stands in for a simulated tank so that its model can be shown without a battle. Place builds the
 * component, poses it and then creates the visual, which gets the dummy as its ILogicSync. From
 * then on OnFrame moves the hull around a circle and turns the turret, while Fire and Explode
 * trigger the effects of the visual. Dummies have to come from Place, as Visual stays null
 * otherwise.
 */
using Duskroll.Battle.Sim;
using Duskroll.Battle.View.Tanks;
using Duskroll.Data;
using Duskroll.Engine.Assets;
using Duskroll.Engine.Models;
using Duskroll.Engine.Physics;

namespace Duskroll.Gallery.Battle;

/// <summary>Replaces the simulation of a tank: stands or drives in circles, and animates its model.</summary>
internal sealed class TankDummy : Component, ILogicSync
{
    private const float Height = 1.2f;

    private readonly SceneObject _turret = new("Turret");
    /// <summary>
    /// Heading in degrees, which also fixes the position on the circle. Place starts it at the
    /// given yaw.
    /// </summary>
    private float _turn;

    /// <summary>Radius of the circle in metres; 0 to stand.</summary>
    public float Radius { get; init; }

    public float Speed { get; init; }

    public Vector3 Center { get; init; }

    /// <summary>Degrees to the right, relative to the hull.</summary>
    public float TurretAngle { get; set; }

    public TankBody Visual { get; private set; } = null!;

    public SceneObject TankTransform => Object;

    public SceneObject TurretTransform => _turret;

    /// <summary>
    /// Zero for a radius of 0, which also keeps OnFrame from dividing by it.
    /// </summary>
    public float Velocity => Radius == 0 || !IsAlive ? 0 : Speed;

    public float MaxSpeed => 9;

    public bool IsAlive { get; private set; } = true;

    public float LerpFactor => 1;

    public static TankDummy Place(Scene scene, string design, Vector3 place, float yaw = 0, float radius = 0, float speed = 6)
    {
        BattleEffects.Register(scene.Host.Get<Templates>());
        // The centre lies one radius to the side of the start. OnFrame goes back the same way with
        // -Radius, so the drive begins at the given place without a jump.
        var center = place + Maths.Euler(0, yaw, 0).Rotate(new Vector3(radius, 0, 0));
        var tank = scene.Add(new TankDummy { Radius = radius, Speed = speed, Center = center, _turn = yaw });
        tank.Object.SetPose(place, Maths.Euler(0, yaw, 0));
        tank.Visual = scene.Add(TankVisuals.Make(scene.Host.Get<AssetStore>().Load<TankDesign>(design)));
        // The tank already has its pose here, so the visual is synchronised to the right spot from
        // the start.
        tank.Visual.Init(tank);
        tank.Visual.InstantSync();
        return tank;
    }

    /// <summary>Fires in the turret's direction. Returns the point of impact.</summary>
    public Vector3 Fire(AmmoData ammo)
    {
        var muzzle = _turret.Position with { Y = Height };
        var isHit = Host.Get<PhysicsWorld>().RayCast(muzzle, _turret.Forward, out var hit, 400, Layers.Mask(Layers.Default, Layers.Wall));
        // A miss counts as a point 400 ahead with a normal facing back to the tank, so Shoot gets
        // usable values either way. Only a real hit goes on to Visual.Hit.
        var (point, normal) = isHit ? (hit.Point, hit.Normal) : (muzzle + (_turret.Forward * 400), -_turret.Forward);
        Visual.Shoot(ammo, point, normal);
        if (isHit)
            Visual.Hit(ammo, point + (0.5f * normal), normal);
        return point;
    }

    public void Explode()
    {
        // Makes Velocity 0, so the wreck stops circling during the 2 seconds until it is hidden.
        IsAlive = false;
        Visual.Explode();
        After(2, () => ((ITankVisual)Visual).Active(false));
    }

    protected override void Build() => Object.AddChild(_turret);

    protected override void OnFrame()
    {
        if (Velocity != 0)
        {
            // Speed over radius is radians per second: 6 / 3 gives 2, or about 115 degrees, and a
            // full circle in 3.1 seconds.
            _turn += Velocity / Radius * Maths.ToDegrees * Clock.Delta;
            Object.SetPose(Center + Maths.Euler(0, _turn, 0).Rotate(new Vector3(-Radius, 0, 0)), Maths.Euler(0, _turn, 0));
        }
        _turret.LocalAngles = new Vector3(0, TurretAngle, 0);
    }
}
