using Duskroll.Data;

namespace Duskroll.Battle.Sim.Ammo;

/// <summary>Damage by burning and other effects of special ammo; ignores armour.</summary>
public sealed class FlameDamageSource(AmmoData? ammo) : IDamageSource
{
    public AmmoData? Ammo { get; } = ammo;

    public float ArmorPenetration => 1;

    public bool AllowKillCam => false;

    public bool ActivatesProtection => false;
}
