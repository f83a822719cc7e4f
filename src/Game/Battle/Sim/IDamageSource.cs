using Duskroll.Data;

namespace Duskroll.Battle.Sim;

/// <summary>The cause of a hit.</summary>
public interface IDamageSource
{
    /// <summary>The ammo that it came from, if it was one.</summary>
    AmmoData? Ammo => null;

    /// <summary>What is taken off the target's armour before it protects, as a fraction.</summary>
    float ArmorPenetration { get; }

    /// <summary>Whether a kill by it may be shown once more in slow motion.</summary>
    bool AllowKillCam { get; }

    /// <summary>Whether protection skills work against it.</summary>
    bool ActivatesProtection { get; }
}
