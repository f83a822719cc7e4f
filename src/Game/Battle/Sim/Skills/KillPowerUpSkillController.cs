namespace Duskroll.Battle.Sim.Skills;

/// Plays its cards when the tank destroys another.
public sealed class KillPowerUpSkillController : PowerUpSkillController
{
    protected override void OnReady()
    {
        base.OnReady();
        Tank.EventKilled += _ => ActivateUniquely();
    }
}
