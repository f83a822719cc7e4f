/*
 * Moves the drone along with its caster and decides which enemies it can shoot; choosing a target
 * and firing come from GunnerPowerUpController. Simulate moves first, so CanReach tests from the
 * new position.
 */
using Duskroll.Engine.Animation;

namespace Duskroll.Battle.Sim.PowerUps.Support;

/// <summary>A drone that accompanies its caster and fires at nearby enemies.</summary>
public sealed class DronePowerUpController : GunnerPowerUpController
{
    private const float ArrivalTime = 3;
    private const float Haste = 5;

    private static readonly Vector3 _startOffset = new(-14, 16, -10);
    private static readonly Vector3 _finalOffset = new(0, 4.2f, 0);

    /// <summary>Sideways offset in metres over the duration.</summary>
    private static readonly Curve _sway = Curve.Smooth((0, 3), (0.2f, -2.6f), (0.45f, 3), (0.7f, -2.6f), (1, 3));

    protected override bool RetargetsAtOnce => true;

    /// <summary>
    /// Range is measured from the point at height 0 below the drone, so flying high doesn't shorten
    /// it. A wall blocks the shot, but the first tank struck needn't be this one.
    /// </summary>
    protected override bool CanReach(TankController tank) =>
        Vector3.Distance(Position with { Y = 0 }, tank.Object.Position) <= Radius
        && TraceShot(Position, tank.Object.Position + Vector3.UnitY - Position, out var hit)
        && hit.Collider.GetAbove<TankController>() != null;

    protected override void Begin(TankController caster, Vector3 position)
    {
        base.Begin(caster, position);
        Position = caster.Object.Position + _startOffset;
    }

    protected override void Simulate()
    {
        Follow(Caster!);
        base.Simulate();
    }

    private void Follow(TankController caster)
    {
        var (place, turn) = (caster.Object.Position, caster.Object.Rotation);
        var goal = place + _finalOffset + turn.Rotate(new Vector3(_sway.At(Timer / Duration), 0, 2));
        // Glides in until Delay, then closes a share of the gap per step: with 0.02 s steps, 5 ×
        // 0.02 = a tenth. The clamp prevents overshooting.
        Position = Timer < Delay
            ? Vector3.Lerp(place + _startOffset, goal, Maths.Clamp01(Timer / ArrivalTime))
            : Position + ((goal - Position) * Maths.Clamp01(Haste * Clock.PhysicsDelta));
    }
}
