namespace Duskroll.Battle.Sim.PowerUps;

/// <summary>What a tank is frozen by, on the side that decides.</summary>
public sealed class FrozenPowerUpDamageController : Component
{
    private readonly List<FrozenAmmoPowerUpController> _activeAmmo = [];

    public void Register(FrozenAmmoPowerUpController ammo) => _activeAmmo.Add(ammo);

    public void Unregister(FrozenAmmoPowerUpController ammo) => _activeAmmo.Remove(ammo);

    public bool Contains(FrozenAmmoPowerUpController ammo) => _activeAmmo.Contains(ammo);

    /// <summary>Lets the tank drive again.</summary>
    public void Thaw() => _activeAmmo.Clear();
}
