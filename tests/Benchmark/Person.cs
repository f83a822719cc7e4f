using Duskroll.Battle.Net.Messages;
using Duskroll.Battle.Net.Modes;
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.Bots;
using Duskroll.Core.Helpers;
using Duskroll.Data;

namespace Duskroll.Benchmark;

/// <summary>Drives a tank as a person with mouse and keyboard would: finds paths as bots do, but reacts, aims and steers by
/// skill.</summary>
internal sealed class Person(Skill skill) : AIController
{
    /// <summary>Average seconds between two decisions to drive straight on.</summary>
    private const float CollisionInterval = 7;

    /// <summary>Seconds until a flanking path is renewed.</summary>
    private const float FlankInterval = 2;

    /// <summary>Distance in metres from which the person attacks an enemy's rear.</summary>
    private const float FlankDistance = 12;

    /// <summary>Distance in metres of pickups that are worth a detour to somebody who doesn't look for them.</summary>
    private const float LootOnTheWay = 10;

    /// <summary>Seconds until an enemy out of sight is forgotten.</summary>
    private const float Memory = 1;

    private readonly float _collisionTime = 2 * skill.Collisions * CollisionInterval;
    private TankController? _seen;
    private Vector3 _seenPosition;
    private float _seenFor;
    private float _unseenFor;
    private float _aimError;
    private float _hesitation;
    private float _straightOn;
    private float _flanking;
    private float _yaw;
    private bool _isCarrier;
    private int _tick;

    protected override float LootReach => skill.TakesCover ? base.LootReach : LootOnTheWay;

    private FlagController? EnemyFlag =>
        Utils.FindTypeTag<CaptureTheFlagController>()?.FlagOf(MyTankController.Team == GameTeam.A ? GameTeam.B : GameTeam.A);

    protected override bool StopsForTankTarget() => !skill.Flanks && base.StopsForTankTarget();

    protected override void Evade(TankController attacker)
    {
        if (skill.TakesCover && !_isCarrier)
            base.Evade(attacker);
    }

    protected override Vector3 FindRandomTarget()
    {
        if (_isCarrier)
            return EnemyFlag!.Objective!.Position;
        if (Host.Random.Value > skill.GoalChance)
            return base.FindRandomTarget();
        return NetworkManager.ConquestController?.RandomPoint() ?? EnemyFlag?.Object.Position ?? base.FindRandomTarget();
    }

    protected override void OnPhysicsStep()
    {
        Difficulty = skill.Sight;
        Look();
        if (EnemyFlag?.CapturedBy == MyTankController != _isCarrier)
        {
            _isCarrier = !_isCarrier;
            MoveToRandomTarget();
        }
        var own = MyTankController;
        var isAiming = _seen != null && _seenFor > skill.Reaction;
        // The camera stays where it is until the person has noticed an enemy, and for a moment after losing him.
        if (isAiming)
            _yaw = Steering.YawOf(_seenPosition - own.Object.Position) + _aimError;
        else if (_seen == null)
            _yaw = own.Object.Angles.Y;
        _hesitation -= own.CanFire ? Clock.PhysicsDelta : 0;
        var fires = isAiming && own.CanFire && _hesitation <= 0
            && MathF.Abs(Maths.DeltaAngle(own.TurretTransform.Angles.Y, _yaw)) < MathF.Max(3, 2 * skill.AimError);
        if (fires)
            _hesitation = Host.Random.Range(0.2f, 1) * skill.Hesitation;
        own.RegisterNetworkInput(new UserInput
        {
            Tick = _tick++, Direction = own.Effects.IsFrozen ? Vector2.Zero : Steer(), TurretAngle = _yaw, Fire = fires,
            AmmoId = NetworkManager.StandardAmmo.UniqueId,
        });
    }

    /// <summary>Follows the target with the eyes, and moves the aim's error as a random walk around zero.</summary>
    private void Look()
    {
        if (Target is { } target && target != _seen)
        {
            (_seen, _seenFor, _unseenFor, _seenPosition) = (target, 0, 0, target.Object.Position);
            _aimError = 4 * skill.AimError * DrawNormal();
        }
        else if (!Target.Exists())
        {
            _unseenFor += Clock.PhysicsDelta;
            if (_unseenFor > Memory || _seen is not { Destroyed: false, IsAlive: true })
                _seen = null;
        }
        else
        {
            _unseenFor = 0;
        }
        _seenFor += Clock.PhysicsDelta;
        if (_seen == null || _unseenFor > 0)
            return;
        _seenPosition = Vector3.Lerp(_seenPosition, _seen.Object.Position, 1 - MathF.Exp(-Clock.PhysicsDelta / skill.AimDelay));
        var settled = Clock.PhysicsDelta / skill.AimSettling;
        _aimError += (-_aimError * settled) + (MathF.Sqrt(2 * settled) * skill.AimError * DrawNormal());
    }

    /// <summary>The movement keys, relative to the aim.</summary>
    private Vector2 Steer()
    {
        _straightOn -= Clock.PhysicsDelta;
        if (_straightOn < -CollisionInterval)
            _straightOn = Host.Random.Value < 0.5f ? _collisionTime : 0;
        if (_straightOn > 0)
            return Rotate2D(Vector2.UnitY, (_yaw - MyTankController.Object.Angles.Y) * Maths.ToRadians);
        _flanking -= Clock.PhysicsDelta;
        if (skill.Flanks && !_isCarrier && _seen is { Destroyed: false } enemy && _flanking < 0)
        {
            _flanking = FlankInterval;
            MoveToTarget(enemy.Object.Position - (enemy.Object.Forward * FlankDistance));
        }
        return Rotate2D(Direction, (_yaw - TurretRotation) * Maths.ToRadians);
    }

    private float DrawNormal() =>
        MathF.Sqrt(-2 * MathF.Log(MathF.Max(Host.Random.Value, 1e-6f))) * MathF.Cos(MathF.Tau * Host.Random.Value);
}
