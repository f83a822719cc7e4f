/*
 * Puts a damage modifier on the caster under the effect's Id until End; a DamageIncrease of 0.2
 * becomes 1.2.
 */
using Duskroll.Data;

namespace Duskroll.Battle.Sim.PowerUps;

/// <summary>Increases the damage of the tank's shots.</summary>
public sealed class PenetrationPowerUpController : PowerUpControllerBase
{
    protected override void Begin(TankController caster, Vector3 position) =>
        caster.Effects.PowerUpAttributeModifiers.Put(
            Id, TankData.AttributesChange.One with { BaseDamage = new(1 + ((SupportCardData)Card!).DamageIncrease, 0) });

    protected override void End()
    {
        // Clients never put the modifier in, since Begin runs on the authority.
        if (RunSimulation)
            Caster?.Effects.PowerUpAttributeModifiers.Remove(Id);
    }
}
