using Duskroll.Data;

namespace Duskroll.Battle.Sim;

public interface IDamageSource
{
    /// <summary>The ammo that caused the hit, or null.</summary>
    AmmoData? Ammo => null;

    /// <summary>Share of the target's armour that is ignored, from 0 to 1.</summary>
    float ArmorPenetration { get; }

    /// <summary>True when a kill by this source may be replayed by the kill cam.</summary>
    bool AllowKillCam { get; }

    /// <summary>True when protection skills work against it.</summary>
    bool ActivatesProtection { get; }
}
