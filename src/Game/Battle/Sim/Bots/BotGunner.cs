using Duskroll.Battle.Sim.Ammo;
using Duskroll.Data;

namespace Duskroll.Battle.Sim.Bots;

/// <summary>Loads a bot's gun with what hurts most, and lets its shots be as far apart as a person's.</summary>
internal sealed class BotGunner
{
    private TankController? _target;
    private float _pause;
    private float _elapsed;
    private bool _isReady;

    public AmmoData? Chosen { get; private set; }

    /// <summary>Thought about once for each target and shot: the damage, together with what the shell does besides.</summary>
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

    /// <summary>Answers whether a shot goes out now. The pauses are in times of what the tank takes to load.</summary>
    public bool Fire(bool wants, TankController own, FloatRange pauses)
    {
        _elapsed += own.Clock.Delta;
        _isReady |= _elapsed > _pause;
        if (!wants || !_isReady || !own.CanFire)
            return false;
        (_isReady, _elapsed, _target) = (false, 0, null);
        // The second of a pair goes out in the same breath: a gun that keeps a shell takes longer to load the next.
        _pause = own is { MaxShells: 2, Shells: 2 } ? 0 : pauses.RandomValue() * own.CurrentAttributes.ReloadTime;
        return true;
    }
}
