namespace Duskroll.Battle.Sim;

/// <summary>Damage to a tank. Interceptors may change it; once applied, Damage is the energy actually lost.</summary>
public sealed class Hit(int damage, TankController attacker, IDamageSource? source)
{
    public TankController Attacker { get; } = attacker;

    public int Damage { get; set; } = damage;

    public IDamageSource Source { get; } = source ?? NullDamageSource.Instance;
}
