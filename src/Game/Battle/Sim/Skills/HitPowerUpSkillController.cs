namespace Duskroll.Battle.Sim.Skills;

/// <summary>Plays the skill's cards when the tank is hit.</summary>
public sealed class HitPowerUpSkillController : PowerUpSkillController
{
    protected override void OnReady()
    {
        base.OnReady();
        Tank.EventShotReceived += (_, _) => ActivateUniquely();
    }
}
