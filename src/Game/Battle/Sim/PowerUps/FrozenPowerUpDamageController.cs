namespace Duskroll.Battle.Sim.PowerUps;

/// <summary>The active freezing effects on a tank. Only on the authority.</summary>
public sealed class FrozenPowerUpDamageController : Component
{
    private readonly List<FrozenAmmoPowerUpController> _activeAmmo = [];

    public void Register(FrozenAmmoPowerUpController ammo) => _activeAmmo.Add(ammo);

    public void Unregister(FrozenAmmoPowerUpController ammo) => _activeAmmo.Remove(ammo);

    public bool Contains(FrozenAmmoPowerUpController ammo) => _activeAmmo.Contains(ammo);

    /// <summary>Ends all effects, so that the tank can drive again.</summary>
    public void Thaw() => _activeAmmo.Clear();
}
