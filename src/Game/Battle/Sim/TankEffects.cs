using Duskroll.Data;
using Duskroll.Data.Modifiers;

namespace Duskroll.Battle.Sim;

/// <summary>Temporary changes to a tank by skills, cards and pickups.</summary>
public sealed class TankEffects
{
    private readonly List<short> _cloakedIds = [];
    private readonly List<short> _frozenAmmos = [];

    public TankEffects()
    {
        SkillAttributeModifiers.OnRecalculated += RaiseAttributesChanged;
        PowerUpAttributeModifiers.OnRecalculated += RaiseAttributesChanged;
        PowerUpDropAttributeModifiers.OnRecalculated += RaiseAttributesChanged;
    }

    /// <summary>Raised when the attribute changes must be applied again.</summary>
    public event Action? AttributesChanged;

    /// <summary>Armour from 0 to 1 by effect id; the highest counts.</summary>
    public EagerModifier<short, float> ArmorModifier { get; } = new(new DefaultHighestCalculator<float>(0));

    /// <summary>Increase of the movement input by effect id; the highest counts.</summary>
    public EagerModifier<short, float> MovementModifier { get; } = new(new DefaultHighestCalculator<float>(0));

    public EagerModifier<UniqueId, ScaleBias> PowerUpTimeModifier { get; } = Cumulative(ScaleBias.One);

    public EagerModifier<UniqueId, ScaleBias> RadioSignalModifier { get; } = Cumulative(ScaleBias.One);

    /// <summary>Factor for the range of other players' radios towards this tank.</summary>
    public EagerModifier<UniqueId, ScaleBias> RadioJammingModifier { get; } = Cumulative(ScaleBias.One);

    public EagerModifier<UniqueId, ScaleBias> MapFovModifier { get; } = Cumulative(ScaleBias.One);

    public EagerModifier<UniqueId, TankData.AttributesChange> SkillAttributeModifiers { get; } = Cumulative(TankData.AttributesChange.One);

    /// <summary>Changes by active cards, by effect id.</summary>
    public EagerModifier<short, TankData.AttributesChange> PowerUpAttributeModifiers { get; } =
        new(new DefaultCumulativeCalculator<TankData.AttributesChange>(TankData.AttributesChange.One));

    /// <summary>Changes that only the tank's next shot has, by effect id.</summary>
    public EagerModifier<short, TankData.AttributesChange> NextShotModifiers { get; } =
        new(new DefaultCumulativeCalculator<TankData.AttributesChange>(TankData.AttributesChange.One));

    public EagerModifier<UniqueId, TankData.AttributesChange> PowerUpDropAttributeModifiers { get; } =
        Cumulative(TankData.AttributesChange.One);

    /// <summary>Number of active reconnaissance effects.</summary>
    public int UAV { get; set => field = Math.Max(value, 0); }

    /// <summary>Number of active jamming effects.</summary>
    public int EMP { get; set => field = Math.Max(value, 0); }

    public bool IsCloaked => _cloakedIds.Count > 0;

    public bool IsFrozen => _frozenAmmos.Count > 0;

    /// <summary>Combines all lasting changes with further ones. Skills and cards multiply, pickups add.</summary>
    public TankData.AttributesChange ChangeWith(in TankData.AttributesChange multiplied, in TankData.AttributesChange additive) =>
        (multiplied * SkillAttributeModifiers.Current * PowerUpAttributeModifiers.Current)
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

    private void RaiseAttributesChanged() => AttributesChanged?.Invoke();
}
