namespace Duskroll.Battle.Sim.Ammo;

/// <summary>Effect of a special shell on the tank that it hit.</summary>
public interface ISpecialAmmoController
{
    void Fire(TankController owner, TankController target);
}
