using Duskroll.Battle.Net;
namespace Duskroll.Battle.Sim.PowerUps.Support;

/// <summary>A helicopter that circles over a position, fires at enemies below and then leaves.</summary>
public sealed class HelicopterPowerUpController : GunnerPowerUpController
{
    protected override bool NeedsCaster => false;

    /// <summary>Time of the departure: flying off takes as long as the arrival.</summary>
    public float LeaveTime => Duration - Delay;

    protected override float WorkEnd => LeaveTime;

    protected override float ShownShot => 0.5f;

    protected override bool CanReach(TankController tank) => IsWithin(tank, CastPosition, Radius);

    protected override void Begin(TankController caster, Vector3 position)
    {
        base.Begin(caster, position);
        Duration += Delay;
    }

    protected override void Simulate()
    {
        // Leaves early when the caster has left the match.
        if (!Caster.Exists() && Timer < WorkEnd)
            Timer = WorkEnd;
        base.Simulate();
    }

    protected override void BeginShowing(TankController caster)
    {
        base.BeginShowing(caster);
        App.NetworkManager.CreatePowerUpIcon(Card, caster, Object);
    }
}
