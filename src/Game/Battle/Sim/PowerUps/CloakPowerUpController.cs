/*
 * Cloaks the caster while the lifetime run by the base class lasts, and keeps the effect
 * registered under its Id from Begin until End.
 */
namespace Duskroll.Battle.Sim.PowerUps;

/// <summary>Makes the tank invisible to players, bots and automatic weapons.</summary>
public sealed class CloakPowerUpController : TimedPowerupController
{
    protected override void Begin(TankController caster, Vector3 position) => caster.Effects.RegistCloak(Id);

    protected override void WhenLifetimeBegins() => Caster!.ApplyCloak(true);

    protected override void WhenLifetimeEnds() => Caster!.RemoveCloak();

    protected override void End()
    {
        // Begin, which registers the Id, runs only on the authority.
        if (RunSimulation)
            Caster!.Effects.UnregisterCloak(Id);
        base.End();
    }
}
