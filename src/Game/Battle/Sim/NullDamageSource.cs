namespace Duskroll.Battle.Sim;

/// <summary>The source of hits that name none.</summary>
public sealed class NullDamageSource : IDamageSource
{
    public static readonly NullDamageSource Instance = new();

    private NullDamageSource()
    {
    }

    public float ArmorPenetration => 0;

    public bool AllowKillCam => false;

    public bool ActivatesProtection => true;
}
