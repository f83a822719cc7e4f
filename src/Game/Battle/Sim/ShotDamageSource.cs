using Duskroll.Data;

namespace Duskroll.Battle.Sim;

public sealed class ShotDamageSource(AmmoData? ammo) : IDamageSource
{
    public AmmoData? Ammo { get; } = ammo;

    public float ArmorPenetration => Ammo?.ArmorPenetration ?? 0;

    public bool AllowKillCam => true;

    public bool ActivatesProtection => true;
}
