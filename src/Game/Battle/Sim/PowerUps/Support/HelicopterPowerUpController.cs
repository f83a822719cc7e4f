using Duskroll.Battle.Net;
namespace Duskroll.Battle.Sim.PowerUps.Support;

/// <summary>A helicopter that circles over a place and fires at all who are below. It leaves on the way by which it came.</summary>
public sealed class HelicopterPowerUpController : GunnerPowerUpController
{
    protected override bool NeedsCaster => false;

    /// <summary>It flies back for as long as it took to come.</summary>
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
        // Nobody pays the crew any more.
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
