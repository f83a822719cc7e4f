using Duskroll.Battle.Net.Messages;

namespace Duskroll.Battle.Sim;

/// <summary>Dead reckoning: estimates from the received states where another player's tank is by now. It follows the ticks and not the
/// arrival of the states: the server gets inputs in batches, so each state is another number of ticks after the one before.</summary>
internal sealed class DeadReckoning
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

    private UserState _state;
    private double _lastMovement;

    /// <summary>Estimated physics time of tick 0.</summary>
    private double _start;

    /// <summary>Movement per second between the last two states.</summary>
    public Vector3 Movement { get; private set; }

    /// <summary>Adds a received state. <paramref name="isRespawn"/> is true when the one before it belongs to an earlier life.</summary>
    public void Add(in UserState state, double now, bool isRespawn)
    {
        var ticks = state.Tick - _state.Tick;
        if (ticks > 0)
        {
            var start = now - TimeOf(state.Tick);
            _start = Math.Abs(start - _start) > MovementTimeout ? start : _start + (Correction * (start - _start));
            _lastMovement = now;
        }
        if (isRespawn)
            Movement = Vector3.Zero;
        else if (ticks > 0)
            Movement = (state.Position - _state.Position) / (float)TimeOf(ticks);
        _state = state;
    }

    public bool IsMoving(double now) => now - _lastMovement < MovementTimeout;

    public bool IsDriven(double now) => IsMoving(now) && (_state.IdleTime < StickPause || _state.TurnVelocity != 0);

    /// <summary>Estimates the position and the hull's yaw, some seconds after <paramref name="now"/>. The position goes on by the movement,
    /// since a tank that pushes a wall has a velocity, too; limited, since one that has just hit a wall has none.</summary>
    public (Vector3 Position, float Yaw) Estimate(double now, float ahead)
    {
        // While inputs are late, the tank most likely drives on.
        ahead = IsMoving(now) ? ahead + (float)(now - _start - TimeOf(_state.Tick)) : 0;
        var speed = MathF.Max(MathF.Abs(_state.Velocity), PushedSpeed);
        return (
            _state.Position + (Maths.MoveTowards(Vector3.Zero, Movement, speed) * ahead),
            _state.Rotation + (_state.TurnVelocity * ahead));
    }

    private static double TimeOf(int ticks) => ticks * (double)Clock.PhysicsDelta;
}
