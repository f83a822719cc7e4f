namespace Duskroll.Battle.Sim.PowerUps;

/// What a tank is frozen by, on the side that decides.
public sealed class FrozenPowerUpDamageController : Component
{
    private readonly List<FrozenAmmoPowerUpController> _activeAmmo = [];

    public void Register(FrozenAmmoPowerUpController ammo) => _activeAmmo.Add(ammo);

    public void Unregister(FrozenAmmoPowerUpController ammo) => _activeAmmo.Remove(ammo);

    public bool Contains(FrozenAmmoPowerUpController ammo) => _activeAmmo.Contains(ammo);

    /// Lets the tank drive again.
    public void Thaw() => _activeAmmo.Clear();
}
