namespace Duskroll.Battle.Sim.Ammo;

/// Burning and the other effects of special ammo: no armour helps.
public sealed class FlameDamageSource : IDamageSource
{
    public static readonly FlameDamageSource Instance = new();

    public float ArmorPenetration => 1;

    public bool AllowKillCam => false;

    public bool ActivatesProtection => false;
}
