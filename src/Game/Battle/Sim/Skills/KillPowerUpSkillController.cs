namespace Duskroll.Battle.Sim.Skills;

/// <summary>Plays the skill's cards when the tank destroys another.</summary>
public sealed class KillPowerUpSkillController : PowerUpSkillController
{
    protected override void OnReady()
    {
        base.OnReady();
        Tank.EventKilled += _ => ActivateUniquely();
    }
}
