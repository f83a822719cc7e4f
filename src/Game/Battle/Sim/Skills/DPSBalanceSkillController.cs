/*
 * Computes one attribute change from the tank's base attributes at set-up and stores it under the
 * skill's ID. A desired rate of fire takes precedence over a desired damage; either one sets its
 * own factor and the inverse of the other.
 */
using Duskroll.Data;
using Duskroll.Data.Modifiers;

namespace Duskroll.Battle.Sim.Skills;

/// <summary>Trades rate of fire for damage or vice versa, with a small increase of both combined.</summary>
public sealed class DPSBalanceSkillController : ModifierSkillController
{
    protected override void OnReady()
    {
        base.OnReady();
        Tank.AllowFireHold = Data.DPSBalance.AllowFireHold;
        Tank.Effects.SkillAttributeModifiers.Put(Data.UniqueId, GenerateModifiers(Tank.BaseAttributes));
    }

    private TankData.AttributesChange GenerateModifiers(in TankData.Attributes attributes)
    {
        var balance = Data.DPSBalance;
        if (balance.DesiredRPM >= 1)
        {
            // With 12 desired rounds on a tank with 6, the rate is 2; a bonus of 0.1 makes the
            // damage 0.5 + 0.05 = 0.55, so both combined give 1.1.
            var rate = balance.DesiredRPM / attributes.RoundsPerMinute;
            return Change(rate, (1 / rate) + (1 / rate * balance.DPSBonus));
        }
        if (balance.DesiredDamage >= 1)
        {
            var damage = balance.DesiredDamage / (float)attributes.BaseDamage;
            return Change(1 / damage, damage + (balance.DPSBonus * damage));
        }
        // With neither target set, the neutral change leaves the tank as it is.
        return TankData.AttributesChange.One;
    }

    private static TankData.AttributesChange Change(float rate, float damage) => TankData.AttributesChange.One with
    {
        RoundsPerMinute = ScaleBias.Scaled(rate),
        BaseDamage = ScaleBias.Scaled(damage),
    };
}
