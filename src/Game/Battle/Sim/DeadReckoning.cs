using Duskroll.Battle.Net.Messages;
using Duskroll.Engine.Physics;

namespace Duskroll.Battle.Sim;

/// <summary>Dead reckoning: moves another player's tank to where it must be by now, estimated from the received states. It follows the
/// ticks and not the arrival of the states: the server gets inputs in batches, so each state is another number of ticks after the one
/// before.</summary>
internal sealed class DeadReckoning(TankController tank, BoxCollider chassis)
{
    /// <summary>Speed in metres per second at which others can push a standing tank.</summary>
    private const float PushedSpeed = 4;

    /// <summary>Seconds without movement input after which the tank counts as undriven. States arrive ten times a second, inputs in
    /// batches.</summary>
    private const float StickPause = 0.3f;

    /// <summary>Seconds without new movement in the received states after which the tank comes to rest: the server is unreachable, or its
    /// player is. Lost inputs and a lost state in a row take less.</summary>
    private const double MovementTimeout = 0.5;

    /// <summary>Share by which each state corrects the estimated time of the ticks.</summary>
    private const double Correction = 0.1;

    /// <summary>Interpolation speed, as a share of the remaining distance per second.</summary>
    private const float FollowRate = 2.333f;

    /// <summary>Seconds by which interpolation would leave the tank behind: metres at full speed, in the way of whoever follows it. Two
    /// steps less, since it moves the tank within the step, and since the server gets its inputs three at a time.</summary>
    private const float FollowLag = (1 / FollowRate) - (2 * Clock.PhysicsDelta);

    /// <summary>Like <see cref="FollowRate"/>, for the velocity: fast enough for sounds and dust to begin with the movement, and smooth
    /// between two states.</summary>
    private const float VelocityFollowRate = 10;

    /// <summary>Maximum speed in metres per second at which the tank returns to its last known place. It was shown further ahead when the
    /// news of it ended, and would drive back as fast as it came.</summary>
    private const float ReturnSpeed = 4;

    private static readonly int _walls = Layers.Mask(Layers.ShortWall, Layers.Wall);

    private UserState _state;
    private double _lastMovement;

    /// <summary>Estimated physics time of tick 0.</summary>
    private double _start;

    /// <summary>Movement per second between the last two states.</summary>
    private Vector3 _movement;

    private double Now => tank.Clock.PhysicsTime;

    private bool IsMoving => Now - _lastMovement < MovementTimeout;

    private bool IsDriven => IsMoving && (_state.IdleTime < StickPause || _state.TurnVelocity != 0);

    /// <summary>Adds a received state. <paramref name="isRespawn"/> is true when the one before it belongs to an earlier life.</summary>
    public void Add(in UserState state, bool isRespawn)
    {
        var ticks = state.Tick - _state.Tick;
        if (ticks > 0)
        {
            var start = Now - TimeOf(state.Tick);
            _start = Math.Abs(start - _start) > MovementTimeout ? start : _start + (Correction * (start - _start));
            _lastMovement = Now;
        }
        if (isRespawn)
            _movement = Vector3.Zero;
        else if (ticks > 0)
            _movement = (state.Position - _state.Position) / (float)TimeOf(ticks);
        _state = state;
    }

    /// <summary>Interpolation: moves the tank in a physics step. Returns its new speed, which sounds, dust and collisions with objects
    /// need.</summary>
    public float Step()
    {
        const float share = FollowRate * Clock.PhysicsDelta;
        tank.TankVisual.SetEngineState(IsDriven ? EngineState.Accelerating : EngineState.Idle);
        var (hull, gun) = (tank.Object, tank.TurretTransform);
        var (from, turret) = (hull.Position, gun.Rotation);
        var (to, yaw) = Estimate();
        var next = Maths.Lerp(from, to, share);
        if (!IsMoving)
            next = Maths.MoveTowards(from, next, ReturnSpeed * Clock.PhysicsDelta);
        hull.SetPose(
            Vector3.Distance(from, to) > 20 ? to : StopAtWall(next), Maths.Nlerp(hull.Rotation, Maths.Euler(0, yaw, 0), share));
        // Read before the hull turns, which takes the turret along: the gun stays on its target.
        gun.Rotation = Maths.Nlerp(turret, Maths.Euler(0, _state.TurretRotation, 0), share);
        // Without new movement the tank comes to rest, but not as suddenly as in a collision.
        var (speed, rate) = IsMoving ? (_state.Velocity, VelocityFollowRate) : (0, FollowRate);
        return Maths.Lerp(tank.Velocity, speed, rate * Clock.PhysicsDelta);
    }

    /// <summary>Estimates the position and the hull's yaw. The position goes on by the movement, since a tank that pushes a wall has a
    /// velocity, too; limited, since one that has just hit a wall has none.</summary>
    private (Vector3 Position, float Yaw) Estimate()
    {
        // While inputs are late, the tank most likely drives on.
        var ahead = IsMoving ? FollowLag + (float)(Now - _start - TimeOf(_state.Tick)) : 0;
        var speed = MathF.Max(MathF.Abs(_state.Velocity), PushedSpeed);
        return (
            _state.Position + (Maths.MoveTowards(Vector3.Zero, _movement, speed) * ahead),
            _state.Rotation + (_state.TurnVelocity * ahead));
    }

    /// <summary>Keeps the tank in front of a wall on its way: that it has hit it will only be told by the next state.</summary>
    private Vector3 StopAtWall(Vector3 position)
    {
        var (from, nose, length) = (_state.Position, chassis.Size.Z / 2, _movement.Length());
        var ahead = length > 0 ? Vector3.Dot(position - from, _movement / length) : 0;
        return ahead > 0 && tank.Host.Get<PhysicsWorld>().RayCast(from + Vector3.UnitY, _movement, out var hit, ahead + nose, _walls)
            ? position - (_movement / length * MathF.Min(ahead + nose - hit.Distance, ahead))
            : position;
    }

    private static double TimeOf(int ticks) => ticks * (double)Clock.PhysicsDelta;
}
