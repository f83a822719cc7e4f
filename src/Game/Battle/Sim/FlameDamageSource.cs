namespace Duskroll.Battle.Sim;

/// Burning and the other effects of special ammo: no armour helps.
public sealed class FlameDamageSource : IDamageSource
{
    public float ArmorPenetration => 1;

    public bool AllowKillCam => false;

    public bool ActivatesProtection => false;
}
