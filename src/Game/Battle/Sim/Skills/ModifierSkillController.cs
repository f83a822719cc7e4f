/*
 * Puts the skill's modifiers into the tank's effects under the skill's ID and takes them out
 * again. Subclasses either switch a single stack on and off with UpdateModifiers or pile up
 * several with AccumulateModifiers. Count records how many are in effect and guards each change,
 * and the returned flag tells whether anything changed.
 */
using Duskroll.Data;
using Duskroll.Data.Modifiers;

namespace Duskroll.Battle.Sim.Skills;

/// <summary>Modifies the tank's attributes while active. Applying and reverting are idempotent.</summary>
public abstract class ModifierSkillController : SkillControllerBase
{
    /// <summary>Number of stacks in effect.</summary>
    protected int Count { get; private set; }

    protected bool ApplyModifiers()
    {
        // Makes repeated calls harmless, so that a subclass can call this in each frame; stacks
        // that were accumulated are left as they are, too.
        if (Count != 0)
            return false;
        var (id, change) = (Data.UniqueId, Data.Modifiers);
        Tank.Effects.PowerUpTimeModifier.Put(id, change.PowerUpTime);
        Tank.Effects.MapFovModifier.Put(id, change.MapFOV);
        Tank.Effects.RadioSignalModifier.Put(id, change.RadioSignal);
        Tank.Effects.RadioJammingModifier.Put(id, change.RadioJamming);
        Tank.Effects.SkillAttributeModifiers.Put(id, change.Attributes);
        Count = 1;
        return true;
    }

    /// <summary>Adds another stack, up to the skill's limit. Returns false at the limit.</summary>
    protected bool AccumulateModifiers()
    {
        var (id, change) = (Data.UniqueId, Data.Modifiers);
        // A limit of zero or less means that the skill never takes effect.
        if (Count >= change.MaxAccumulated)
            return false;
        Add(Tank.Effects.PowerUpTimeModifier, change.PowerUpTime);
        Add(Tank.Effects.RadioSignalModifier, change.RadioSignal);
        Add(Tank.Effects.RadioJammingModifier, change.RadioJamming);
        Add(Tank.Effects.MapFovModifier, change.MapFOV);
        var attributes = Tank.Effects.SkillAttributeModifiers;
        // Stacks add up instead of multiplying: One is subtracted so that only the part beyond
        // neutral is added. A factor of 1.1 grows to 1.2 and then 1.3, not to 1.21.
        attributes.Put(
            id, attributes.Contains(id) ? attributes.Get(id) + (change.Attributes - TankData.AttributesChange.One) : change.Attributes);
        Count++;
        return true;

        void Add(EagerModifier<UniqueId, ScaleBias> changes, ScaleBias more) =>
            changes.Put(id, changes.Contains(id) ? changes.Get(id) + (more - ScaleBias.One) : more);
    }

    protected bool UnapplyModifiers()
    {
        // Removes all stacks at once, since they share a single entry per modifier.
        if (Count < 1)
            return false;
        var id = Data.UniqueId;
        Tank.Effects.PowerUpTimeModifier.Remove(id);
        Tank.Effects.MapFovModifier.Remove(id);
        Tank.Effects.RadioSignalModifier.Remove(id);
        Tank.Effects.RadioJammingModifier.Remove(id);
        Tank.Effects.SkillAttributeModifiers.Remove(id);
        Count = 0;
        return true;
    }

    /// <summary>
    /// True only in the call in which the state flips.
    /// </summary>
    protected bool UpdateModifiers(bool active) => active ? ApplyModifiers() : UnapplyModifiers();
}
