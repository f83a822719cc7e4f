namespace Duskroll.Battle.Sim.Skills;

/// <summary>Plays its cards when the tank is shot.</summary>
public sealed class HitPowerUpSkillController : PowerUpSkillController
{
    protected override void OnReady()
    {
        base.OnReady();
        Tank.EventShotReceived += (_, _) => ActivateUniquely();
    }
}
