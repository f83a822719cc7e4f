using Duskroll.Battle.Sim.Ammo;
using Duskroll.Data;

namespace Duskroll.Battle.Sim.Bots;

/// <summary>Chooses a bot's ammo and the time between its shots.</summary>
internal sealed class BotGunner
{
    private TankController? _target;

    /// <summary>Seconds until the next shot; negative afterwards.</summary>
    private float _pause;

    public AmmoData? Chosen { get; private set; }

    /// <summary>Chooses the ammo with the highest damage, including special effects. Computed once per target and shot.</summary>
    public AmmoData ChooseFor(TankController target, TankController own, AmmoData standard)
    {
        if (target == _target && Chosen != null)
            return Chosen;
        var best = standard;
        float most = target.CalculateHighestDamage(own, best);
        if (own.UserProfile is { } profile)
        {
            foreach (var (ammo, amount) in profile.Ammo)
            {
                var damage = amount > 0
                    ? target.CalculateHighestDamage(own, ammo) + (SpecialAmmoTemplates.WorthOf(ammo, target) * target.MaxEnergy)
                    : 0;
                if (damage > most)
                    (best, most) = (ammo, damage);
            }
        }
        (_target, Chosen) = (target, best);
        return best;
    }

    /// <summary>Advances the pause after a shot. Returns true when the bot can fire again.</summary>
    public bool Advance(TankController own)
    {
        _pause -= own.Clock.Delta;
        return _pause < 0 && own.CanFire;
    }

    /// <summary>Begins the pause after a shot. Pauses are factors of the tank's reload time.</summary>
    public void Fire(TankController own, FloatRange pauses)
    {
        _target = null;
        // Tanks with two shells fire both in quick succession, since reloading takes longer while one is left.
        _pause = own is { MaxShells: 2, Shells: 2 } ? 0 : pauses.RandomValue() * own.CurrentAttributes.ReloadTime;
    }
}
