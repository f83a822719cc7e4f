using Duskroll.Data;
using Duskroll.Data.Modifiers;

namespace Duskroll.Battle.Sim.Skills;

/// Changes the tank's numbers while it acts. Each change is asked for as often as one likes and made once.
public abstract class ModifierSkillController : SkillControllerBase
{
    /// How many times over the changes are in force.
    private int _count;

    protected bool ApplyModifiers()
    {
        if (_count != 0)
            return false;
        var (id, change) = (Data.UniqueId, Data.Modifiers);
        Tank.PowerUpTimeModifier.Put(id, change.PowerUpTime);
        Tank.MapFovModifier.Put(id, change.MapFOV);
        Tank.RadioSignalModifier.Put(id, change.RadioSignal);
        Tank.RadioJammingModifier.Put(id, change.RadioJamming);
        Tank.SkillAttributeModifiers.Put(id, change.Attributes);
        _count = 1;
        return true;
    }

    /// Adds the changes once more, up to the limit of the record.
    protected bool AccumulateModifiers()
    {
        var (id, change) = (Data.UniqueId, Data.Modifiers);
        if (_count >= change.MaxAccumulated)
            return false;
        Add(Tank.PowerUpTimeModifier, change.PowerUpTime);
        Add(Tank.RadioSignalModifier, change.RadioSignal);
        Add(Tank.RadioJammingModifier, change.RadioJamming);
        Add(Tank.MapFovModifier, change.MapFOV);
        var attributes = Tank.SkillAttributeModifiers;
        attributes.Put(id, attributes.Contains(id) ? attributes.Get(id) + (change.Attributes - TankData.AttributesChange.One) : change.Attributes);
        _count++;
        return true;

        void Add(EagerModifier<UniqueId, ScaleBias> changes, ScaleBias more) =>
            changes.Put(id, changes.Contains(id) ? changes.Get(id) + (more - ScaleBias.One) : more);
    }

    protected bool UnapplyModifiers()
    {
        if (_count < 1)
            return false;
        var id = Data.UniqueId;
        Tank.PowerUpTimeModifier.Remove(id);
        Tank.MapFovModifier.Remove(id);
        Tank.RadioSignalModifier.Remove(id);
        Tank.RadioJammingModifier.Remove(id);
        Tank.SkillAttributeModifiers.Remove(id);
        _count = 0;
        return true;
    }

    protected bool UpdateModifiers(bool active) => active ? ApplyModifiers() : UnapplyModifiers();
}
