using Duskroll.Battle.Sim.Ammo;
using Duskroll.Data;

namespace Duskroll.Battle.Sim.Bots;

/// <summary>Chooses a bot's ammo and the time between its shots.</summary>
internal sealed class BotGunner
{
    private TankController? _target;
    private float _pause;
    private float _elapsed;
    private bool _isReady;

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

    /// <summary>Called in each step; returns true when a shot can be fired now.</summary>
    public bool IsReady(bool wants, TankController own)
    {
        _elapsed += own.Clock.Delta;
        _isReady |= _elapsed > _pause;
        return wants && _isReady && own.CanFire;
    }

    /// <summary>Begins the pause after a shot. Pauses are factors of the tank's reload time.</summary>
    public void Fire(TankController own, FloatRange pauses)
    {
        (_isReady, _elapsed, _target) = (false, 0, null);
        // Tanks with two shells fire both in quick succession, since reloading takes longer while one is left.
        _pause = own is { MaxShells: 2, Shells: 2 } ? 0 : pauses.RandomValue() * own.CurrentAttributes.ReloadTime;
    }
}
