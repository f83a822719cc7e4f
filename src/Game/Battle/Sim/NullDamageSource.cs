namespace Duskroll.Battle.Sim;

/// <summary>Null object for hits without a source.</summary>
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
