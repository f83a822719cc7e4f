namespace Duskroll.Battle.Sim;

/// <summary>One damage on its way to a tank. Interceptors may change it; after it was applied, it tells the energy taken.</summary>
public sealed class Hit(int damage, TankController attacker, IDamageSource? source)
{
    public TankController Attacker { get; } = attacker;

    public int Damage { get; set; } = damage;

    public IDamageSource Source { get; } = source ?? NullDamageSource.Instance;
}
