namespace Duskroll.Battle.Sim.Ammo;

/// <summary>What a special shell does to the tank that it struck.</summary>
public interface ISpecialAmmoController
{
    void Fire(TankController owner, TankController target);
}
