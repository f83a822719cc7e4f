using Duskroll.Data;
using Duskroll.Data.Modifiers;

namespace Duskroll.Battle.Sim;

/// <summary>What skills, cards and pickups change on a tank.</summary>
public sealed class TankEffects
{
    private readonly List<short> _cloakedIds = [];
    private readonly List<short> _frozenAmmos = [];

    public TankEffects()
    {
        SkillAttributeModifiers.OnRecalculated += Tell;
        PowerUpAttributeModifiers.OnRecalculated += Tell;
        PowerUpDropAttributeModifiers.OnRecalculated += Tell;
    }

    /// <summary>The tank's attributes are others now.</summary>
    public event Action? AttributesChanged;

    /// <summary>Armour fractions by effect; the highest counts.</summary>
    public EagerModifier<short, float> ArmorModifier { get; } = new(new DefaultHighestCalculator<float>(0));

    /// <summary>Extra length of the stick by effect; the highest counts.</summary>
    public EagerModifier<short, float> MovementModifier { get; } = new(new DefaultHighestCalculator<float>(0));

    public EagerModifier<UniqueId, ScaleBias> PowerUpTimeModifier { get; } = Cumulative(ScaleBias.One);

    public EagerModifier<UniqueId, ScaleBias> RadioSignalModifier { get; } = Cumulative(ScaleBias.One);

    /// <summary>What the tank leaves of the others' radio range towards it.</summary>
    public EagerModifier<UniqueId, ScaleBias> RadioJammingModifier { get; } = Cumulative(ScaleBias.One);

    public EagerModifier<UniqueId, ScaleBias> MapFovModifier { get; } = Cumulative(ScaleBias.One);

    public EagerModifier<UniqueId, TankData.AttributesChange> SkillAttributeModifiers { get; } = Cumulative(TankData.AttributesChange.One);

    /// <summary>Changes by cards that were played, by the number of the effect.</summary>
    public EagerModifier<short, TankData.AttributesChange> PowerUpAttributeModifiers { get; } =
        new(new DefaultCumulativeCalculator<TankData.AttributesChange>(TankData.AttributesChange.One));

    /// <summary>Changes by pickups.</summary>
    public EagerModifier<UniqueId, TankData.AttributesChange> PowerUpDropAttributeModifiers { get; } =
        Cumulative(TankData.AttributesChange.One);

    /// <summary>How many reconnaissance effects are on the tank.</summary>
    public int UAV { get; set => field = Math.Max(value, 0); }

    /// <summary>How many jamming effects are on the tank.</summary>
    public int EMP { get; set => field = Math.Max(value, 0); }

    public bool IsCloaked => _cloakedIds.Count > 0;

    public bool IsFrozen => _frozenAmmos.Count > 0;

    /// <summary>All changes with those that the tank wears and a further additive one: skills and cards multiply, pickups add up.</summary>
    public TankData.AttributesChange ChangeWith(in TankData.AttributesChange customs, in TankData.AttributesChange additive) =>
        (customs * SkillAttributeModifiers.Current * PowerUpAttributeModifiers.Current)
        + (PowerUpDropAttributeModifiers.Current - TankData.AttributesChange.One + (additive - TankData.AttributesChange.One));

    public void RegistCloak(short id)
    {
        if (_cloakedIds.Contains(id))
            Log.Warning($"Tank {id} is cloaked already");
        else
            _cloakedIds.Add(id);
    }

    public void UnregisterCloak(short id)
    {
        if (!_cloakedIds.Remove(id))
            Log.Warning($"Tank {id} is not cloaked");
    }

    public bool IsFrozenBy(short id) => _frozenAmmos.Contains(id);

    public void RegistFrozenAmmo(short id)
    {
        if (IsFrozenBy(id))
            Log.Warning($"Ammo {id} is frozen already");
        else
            _frozenAmmos.Add(id);
    }

    public void UnregistFrozenAmmo(short id)
    {
        if (!_frozenAmmos.Remove(id))
            Log.Warning($"Ammo {id} is not frozen");
    }

    private static EagerModifier<UniqueId, V> Cumulative<V>(V one) where V : ICumulative<V> => new(new DefaultCumulativeCalculator<V>(one));

    private void Tell() => AttributesChanged?.Invoke();
}
