using Duskroll.Battle.Net;
using Duskroll.Engine.Navigation;
using Duskroll.Engine.Physics;

namespace Duskroll.Battle.Sim.PowerUps.Support;

/// <summary>A stationary gun, dropped by parachute.</summary>
public sealed class TurretPowerUpController : GunnerPowerUpController
{
    private const float GunHeight = 1.2f;
    private const float GunRadius = 0.5f;

    private static readonly int _walls = Layers.Mask(Layers.Default, Layers.Wall);

    protected override bool NeedsCaster => false;

    protected override bool CanReach(TankController tank)
    {
        var muzzle = CastPosition with { Y = GunHeight };
        return IsWithin(tank, CastPosition, Radius) && TraceShot(muzzle, tank.Object.Position + Vector3.UnitY - muzzle, out var hit)
            && hit.Collider.GetAbove<TankController>() == tank;
    }

    /// <summary>Inside a house or wall, the turret would be hidden and fire through it: it lands where its player can drive instead, beside
    /// the wall or, if that is too thick, beside himself.</summary>
    protected override void Begin(TankController caster, Vector3 position)
    {
        var (solids, own) = (new List<Collider>(), caster.Object.Position);
        Host.Get<PhysicsWorld>().OverlapSphere(position with { Y = GunHeight }, GunRadius, solids, _walls);
        if (solids.Count > 0)
            position = Host.Get<NavigationMap>().FindReachable(position, own) ?? own;
        base.Begin(caster, position);
        Object.Position = CastPosition;
    }

    protected override void BeginShowing(TankController caster)
    {
        base.BeginShowing(caster);
        App.NetworkManager.CreatePowerUpIcon(Card, caster, Object);
    }
}
