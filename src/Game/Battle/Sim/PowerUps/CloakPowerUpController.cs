namespace Duskroll.Battle.Sim.PowerUps;

/// <summary>Hides the tank from eyes, bots and machines.</summary>
public sealed class CloakPowerUpController : TimedPowerupController
{
    protected override void Begin(TankController caster, Vector3 position) => caster.Effects.RegistCloak(Id);

    protected override void WhenLifetimeBegins() => Caster!.ApplyCloak(true);

    protected override void WhenLifetimeEnds() => Caster!.RemoveCloak();

    protected override void End()
    {
        if (RunSimulation)
            Caster!.Effects.UnregisterCloak(Id);
        base.End();
    }
}
