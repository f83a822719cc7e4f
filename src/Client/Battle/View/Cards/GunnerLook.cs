/*
 * Shows the vehicles that gunner cards summon, and their shots. The base Begin builds the model,
 * hangs the muzzle flash on the gun and subscribes to the card's Fired and Struck events; derived
 * classes call it first because they need Model. Their OnFrame then poses the model, and returns
 * early while Model is null. The drone follows the card's position, while the turret's fall and
 * the helicopter's flight are computed from Timer. A landed turret is handed to the scene in End,
 * so that it outlasts this object.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.PowerUps.Support;
using Duskroll.Battle.View.Tanks;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Models;
using Duskroll.Engine.Sound;

namespace Duskroll.Battle.View.Cards;

/// <summary>Base for the visuals of cards that summon an armed vehicle: its model, muzzle flash and hits.</summary>
public abstract class GunnerLook<T>(Support kind) : CardLook<T> where T : GunnerPowerUpController
{
    private const int Bullets = 5;

    private readonly ParticleEffect _muzzle = BattleEffects.MakeBurst(Bullets);
    private AudioSource _gun = null!;
    private TankHitEffect? _hit;

    protected SceneObject Model { get; private set; } = null!;

    /// <summary>The object from which bullets are fired.</summary>
    protected virtual SceneObject Gun => Model;

    protected virtual Vector3 Muzzle => new(0, -0.2f, 0.9f);

    protected override void Begin(TankController caster)
    {
        Model = Host.Get<ModelKit>().MakeSupport(kind);
        Object.AddChild(Model);
        // Model must be set by now: Gun is the model itself by default, and the turret searches
        // the model for it.
        Gun.AddChild(_muzzle.Object);
        _muzzle.Object.LocalPosition = Muzzle;
        _gun = MakeSound(Gun, "machine-gun", 0.8f, reach: 14);
        Card.Fired += Fire;
        Card.Struck += Strike;
    }

    private void Fire(Vector3 point)
    {
        _muzzle.Object.LookAt(point);
        _muzzle.Play();
        _gun.Play();
    }

    private void Strike(TankController tank)
    {
        // One hit effect is made at the first strike and replayed for later ones. It belongs to
        // the scene and not to this object, so the card's destruction has to remove it, with a
        // delay that lets the last hit play out.
        if (_hit == null)
        {
            _hit = BattleEffects.MakeBulletHit();
            Host.Scenes.Current.Add(_hit);
            Card.EventDestroyed += () => _hit.Object.Destroy(2);
        }
        // Points from the tank to the gun, so the hit shows on the side that faces the shooter.
        // With the tank at the origin and the gun at (0, 0, 10), way is (0, 0, 1) and the effect
        // plays at (0, 1.2, 1.4).
        var way = Vector3.Normalize(Gun.Position - tank.Object.Position);
        _hit.Play(tank.Object.Position + new Vector3(0, 1.2f, 0) + (1.4f * way), way);
    }
}

public sealed class DroneLook() : GunnerLook<DronePowerUpController>(Support.Drone)
{
    /// <summary>Keeps the drone out of its caster's line of sight: the card has it at the height of his camera.</summary>
    private static readonly Vector3 _lift = new(0, 2.2f, 0);

    private List<SceneObject> _rotors = [];

    protected override void Begin(TankController caster)
    {
        base.Begin(caster);
        // Set outright, so that the first Glide starts at the card and not where the model was
        // created.
        Model.Position = Card.Position + _lift;
        _rotors = [.. Model.Children.Where(part => part.Name == "Rotor")];
        MakeSound(Model, "drone", 0.6f).Play();
    }

    protected override void OnFrame()
    {
        if (Model == null || !Card.Caster.Exists())
            return;
        Glide(Model, Card.Position + _lift, Card.PositionTime);
        // Without a target, the drone looks the way its caster faces.
        Face(Model, Card.Target.Exists() ? Card.Target.Object.Position : Model.Position + Card.Caster.Object.Forward);
        foreach (var rotor in _rotors)
            Spin(rotor, 1900 * Clock.Delta);
    }
}

public sealed class TurretLook() : GunnerLook<TurretPowerUpController>(Support.Turret)
{
    private const float Height = 40;
    private const float FallTime = 3;
    private const float WindDownTime = 4;

    /// <summary>
    /// Angle of the gun over seconds: it swings to 24, back to 20 and rests at 22 after 1.6, well
    /// within WindDownTime.
    /// </summary>
    private static readonly Curve _sinking = Curve.Smooth((0, 0), (0.9f, 24), (1.2f, 20), (1.6f, 22));

    private SceneObject? _parachute;
    private LightColumn? _flare;

    protected override SceneObject Gun => Model.Find("Gun")!;

    protected override Vector3 Muzzle => new(0, 0.14f, 1.5f);

    protected override void Begin(TankController caster)
    {
        base.Begin(caster);
        _parachute = Host.Get<ModelKit>().MakeSupply(Supply.Parachute);
        Model.AddChild(_parachute);
        _flare = MakeFlare(caster);
    }

    protected override void OnFrame()
    {
        if (Model == null)
            return;
        // Height falls evenly with Timer: 40 at 0, 20 at 1.5, and 0 from 3 onwards, where the
        // clamp holds it on the ground.
        Model.LocalPosition = new(0, Height * (1 - Maths.Clamp01(Timer / FallTime)), 0);
        // A parachute that is not null also means that the turret is still in the air. Clearing it
        // makes the landing run once and lets End wind the turret down.
        if (_parachute != null && Timer >= FallTime)
        {
            _parachute.Destroy();
            _flare!.Object.Destroy();
            _parachute = null;
            MakeSound(Model, "crate-lands").Play();
        }
        if (Card.Target.Exists())
            Face(Gun, Card.Target.Object.Position);
    }

    /// <summary>Leaves the turret on the ground for a moment while its barrels sink.</summary>
    protected override void End()
    {
        // A turret that has not landed gets no wind-down and stays a child of this object.
        if (Model == null || _parachute != null)
            return;
        Model.SetParent(null);
        Host.Scenes.Current.Add(Model);
        // The rotation is captured once, so the clip turns the gun from a fixed pose instead of
        // adding each angle to the last.
        var (gun, level) = (Gun, Gun.LocalRotation);
        var player = Model.Add(new AnimationPlayer());
        player.Play(new AnimationClip("Wind down") { { _sinking, angle => gun.LocalRotation = level * Maths.Euler(angle, 0, 0) } });
        MakeSound(Model, "nitro-ends", 0.6f).Play();
        var smoke = BattleEffects.MakeWear();
        Gun.AddChild(smoke.Object);
        smoke.Play();
        Model.Destroy(WindDownTime);
    }
}

public sealed class HelicopterLook() : GunnerLook<HelicopterPowerUpController>(Support.Helicopter)
{
    private const float Height = 10;
    private const float CircleRadius = 11;
    private const float DegreesASecond = 24;

    /// <summary>Pitch of the hovering helicopter in degrees.</summary>
    private const float Pitch = 15;

    private static readonly Vector3 _away = new(-60, 26, -120);

    private SceneObject? _rotor;
    private SceneObject? _tailRotor;
    private SceneObject _area = null!;
    private LightColumn _flare = null!;

    protected override Vector3 Muzzle => new(0, -0.85f, 2.6f);

    protected override void Begin(TankController caster)
    {
        base.Begin(caster);
        (_rotor, _tailRotor) = (Model.Find("Rotor"), Model.Find("Tail rotor"));
        Model.Position = Card.CastPosition + _away;
        MakeSound(Model, "helicopter", 0.8f, reach: 18).Play();
        _area = BattleEffects.MakeZone(Card.Radius, App.NetworkManager.IsFriend(caster)).Object;
        Object.AddChild(_area);
        _flare = MakeFlare(caster);
    }

    protected override void OnFrame()
    {
        if (Model == null)
            return;
        // At 24 degrees a second, a full circle takes 15 seconds.
        var angle = Timer * DegreesASecond * Maths.ToRadians;
        var (sin, cos) = MathF.SinCos(angle);
        var circle = Card.CastPosition + new Vector3(sin * CircleRadius, Height, cos * CircleRadius);
        // Arrival and departure each take the card's delay.
        var part = Timer < Card.LeaveTime ? Timer / Card.Delay : 1 - ((Timer - Card.LeaveTime) / Card.Delay);
        // Part climbs from 0 to 1 on arrival, is held at 1 by the clamp, and drops back to 0 after
        // LeaveTime. With a Delay of 4, it is 0.5 at Timer 2 and again 2 after LeaveTime, both
        // times halfway between the far point and the circle.
        var goal = Vector3.Lerp(Card.CastPosition + _away, circle, Ease(Maths.Clamp01(part)));
        // Taken before the model moves, so it is this frame's step. Added to the new position
        // below, it gives a point ahead in the direction of flight.
        var way = goal - Model.Position;
        Model.Position = goal;
        Face(Model, Card.IsAtWork ? Card.Target.Exists() ? Card.Target.Object.Position : Card.CastPosition : Model.Position + way, 3);
        // Follows Face, so that the pitch stays fixed whatever the turn did to it.
        Model.Angles = Model.Angles with { X = Pitch };
        _area.Active = Card.Timer < Card.LeaveTime;
        _flare.Active = Card.Timer < Card.Delay;
        Spin(_rotor, 1100 * Clock.Delta);
        Spin(_tailRotor, 1500 * Clock.Delta, isUpright: false);
    }

    /// <summary>
    /// Starts and stops gently: 0.25 gives about 0.16, 0.5 gives 0.5, and 1 gives 1. The input must
    /// lie between 0 and 1, which the caller ensures by clamping.
    /// </summary>
    private static float Ease(float part) => part * part * (3 - (2 * part));
}
