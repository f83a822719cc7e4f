namespace Duskroll.Battle.Sim.Skills;

/// Plays its cards when the tank is shot.
public sealed class HitPowerUpSkillController : PowerUpSkillController
{
    protected override void OnReady()
    {
        base.OnReady();
        Tank.EventShotReceived += (_, _) => ActivateUniquely();
    }
}
