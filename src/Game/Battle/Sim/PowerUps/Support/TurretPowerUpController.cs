using Duskroll.Battle.Net;
namespace Duskroll.Battle.Sim.PowerUps.Support;

/// <summary>A stationary gun, dropped by parachute.</summary>
public sealed class TurretPowerUpController : GunnerPowerUpController
{
    private const float GunHeight = 1.2f;

    protected override bool NeedsCaster => false;

    protected override bool CanReach(TankController tank)
    {
        var muzzle = CastPosition with { Y = GunHeight };
        return IsWithin(tank, CastPosition, Radius) && TraceShot(muzzle, tank.Object.Position + Vector3.UnitY - muzzle, out var hit)
            && hit.Collider.GetAbove<TankController>() == tank;
    }

    protected override void BeginShowing(TankController caster)
    {
        base.BeginShowing(caster);
        App.NetworkManager.CreatePowerUpIcon(Card, caster, Object);
    }
}
