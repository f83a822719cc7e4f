using Duskroll.Core.Helpers;
using Duskroll.Data.Modifiers;

namespace Duskroll.Garage;

public static class CustomsTexts
{
    extension(Utils)
    {
        /// <summary>The bonus of a pattern or decal, such as "Attack 5%", whose number stays beside its name; empty without one.</summary>
        public static string CustomsEffectText(TankCustomsData customs, bool upperCase)
        {
            if (Effect(customs) is not { } effect)
                return "";
            var names = upperCase ? App.CommonLocalizedTexts.AttrKeys : App.CommonLocalizedTexts.AttrKeysLower;
            return $"{names.Get(effect.Type)}\u00A0{Wording.Percent(MathF.Abs(effect.Scale - 1))}";
        }

        /// <summary>The title of a pattern or decal with its bonus, such as "Ember (attack 5%)".</summary>
        public static string CustomsTitle(TankCustomsData customs) =>
            Utils.CustomsEffectText(customs, upperCase: false) is { Length: > 0 } effect ? $"{customs.Title} ({effect})" : customs.Title;

        [Unused]
        public static UIAttrType CustomsEffectType(TankCustomsData customs) => Effect(customs)?.Type ?? default;
    }

    /// <summary>The first attribute that the pattern or decal changes.</summary>
    private static (UIAttrType Type, float Scale)? Effect(TankCustomsData customs)
    {
        var change = customs.AttributesChange;
        (UIAttrType Type, ScaleBias Change)[] shown =
        [
            (UIAttrType.Attack, change.BaseDamage),
            (UIAttrType.Movement, change.Force),
            (UIAttrType.Movement, change.ForwardFriction),
            (UIAttrType.FireSpeed, change.RoundsPerMinute),
            (UIAttrType.Movement, change.RotationFriction),
            (UIAttrType.Armor, change.TotalEnergy),
            (UIAttrType.Movement, change.TurnForce),
            (UIAttrType.Movement, change.TurretSpeed),
        ];
        foreach (var (type, attribute) in shown)
        {
            if (attribute.Scale != 1)
                return (type, attribute.Scale);
        }
        return null;
    }
}
