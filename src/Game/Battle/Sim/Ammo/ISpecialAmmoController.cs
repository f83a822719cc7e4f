namespace Duskroll.Battle.Sim.Ammo;

/// What a special shell does to the tank that it struck.
public interface ISpecialAmmoController
{
    void Fire(TankController owner, TankController target);
}
