using Duskroll.Data;

namespace Duskroll.Battle.Sim;

/// The cause of a hit.
public interface IDamageSource
{
    /// The ammo that it came from, if it was one.
    AmmoData? Ammo => null;

    /// What is taken off the target's armour before it protects, as a fraction.
    float ArmorPenetration { get; }

    /// Whether a kill by it may be shown once more in slow motion.
    bool AllowKillCam { get; }

    /// Whether protection skills work against it.
    bool ActivatesProtection { get; }
}
