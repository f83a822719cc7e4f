/*
 * Drives a vehicle from in front of the caster towards an enemy and explodes when one is close or
 * the time is over. In each step Simulate checks for a close enemy, then keeps or chooses a
 * target, and Drive follows a path that is searched again every half second. Object.Position is
 * kept equal to Position, which clients receive with Timer and Forward.
 */
using Duskroll.Battle.Net;
using Duskroll.Engine.Multiplayer;
using Duskroll.Engine.Navigation;

namespace Duskroll.Battle.Sim.PowerUps.Support;

/// <summary>A small vehicle that drives to the nearest enemy and explodes.</summary>
public sealed class SeekerPowerUpController : AttackPowerUpController
{
    private const float StartDistance = 3;
    private const float FirstSpeed = 5;
    private const float TopSpeed = 15;
    private const float Acceleration = 5;
    private const float TurnHaste = 10;
    private const float NearEnough = 3;
    private const float NearCorner = 1;
    private const float NewPathTime = 0.5f;

    private readonly NavigationPath _path = new();
    private TankController? _target;
    private float _speed = FirstSpeed;
    private float _seekTimer;
    private int _current;

    public Vector3 Forward { get; private set; } = Vector3.UnitZ;

    protected override bool NeedsCaster => false;

    public override bool WriteState(NetworkWriter writer, bool initial)
    {
        if (initial)
            WriteSetUp(writer);
        writer.Write(Timer);
        writer.Write(Position);
        writer.Write(Forward);
        return true;
    }

    /// <summary>
    /// Timer must be assigned before Position, whose setter stores the current Timer as the
    /// position's time. The tuple assigns from left to right, in the order of WriteState.
    /// </summary>
    public override void ReadState(NetworkReader reader, bool initial)
    {
        if (initial)
            ReadSetUp(reader);
        (Timer, Position, Forward) = (reader.ReadFloat(), reader.ReadVector3(), reader.ReadVector3());
        Object.Position = Position;
    }

    protected override void Begin(TankController caster, Vector3 position)
    {
        base.Begin(caster, position);
        Forward = caster.Object.Forward;
        Object.Position = Position = caster.Object.Position + (StartDistance * Forward);
    }

    protected override void BeginShowing(TankController caster)
    {
        base.BeginShowing(caster);
        App.NetworkManager.CreatePowerUpIcon(Card, caster, Object);
    }

    protected override void Simulate()
    {
        // Without a caster it stands still until its time is over, and HitAround then hits nobody.
        if (!Caster.Exists())
            return;
        var (nearest, least) = (default(TankController), float.PositiveInfinity);
        foreach (var tank in FindLivingEnemies())
        {
            var distance = Vector3.Distance(tank.Object.Position, Position);
            if (distance < NearEnough)
            {
                TimeOver();
                return;
            }
            // Cloaked tanks aren't chosen, though they set off the explosion above when closer
            // than 3 m.
            if (!tank.Effects.IsCloaked && distance < least)
                (nearest, least) = (tank, distance);
        }
        // A living target is kept even if another comes nearer. Setting the timer to NewPathTime
        // makes Drive search for a path at once.
        if (_target is not { Destroyed: false, IsAlive: true })
            (_target, _seekTimer) = (nearest, NewPathTime);
        if (_target != null)
            Drive(_target);
    }

    /// <summary>The seeker also explodes when it hasn't reached a target in time.</summary>
    protected override void TimeOver()
    {
        HitAround(Position);
        base.TimeOver();
    }

    private void Drive(TankController target)
    {
        if ((_seekTimer += Clock.PhysicsDelta) >= NewPathTime)
        {
            _seekTimer = 0;
            if (Host.Get<NavigationMap>().FindPath(Position, target.Object.Position, _path))
                _current = 0;
        }
        if (_current < _path.Corners.Count && Vector3.Distance(Position, _path.Corners[_current]) < NearCorner)
            _current++;
        var way = (_current < _path.Corners.Count ? _path.Corners[_current] : target.Object.Position) - Position;
        var length = way.Length();
        if (length < 0.01f)
            return;
        // From 5 to 15 m/s takes two seconds of driving.
        _speed = MathF.Min(TopSpeed, _speed + (Acceleration * Clock.PhysicsDelta));
        way /= length;
        // The last factor slows it within a metre of the corner or target: at 15 m/s, a 0.02 s
        // step covers 0.3 m, but only 0.15 m when 0.5 m away.
        Position += way * (_speed * Clock.PhysicsDelta * MathF.Min(length, 1));
        // The small addition keeps the sum from being zero when Forward and way are opposite and
        // the blend is exactly half; normalising zero would give NaN.
        Forward = Vector3.Normalize(Vector3.Lerp(Forward, way, Maths.Clamp01(TurnHaste * Clock.PhysicsDelta)) + (0.001f * way));
        Object.Position = Position;
    }
}
