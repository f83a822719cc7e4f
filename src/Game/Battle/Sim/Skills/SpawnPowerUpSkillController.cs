namespace Duskroll.Battle.Sim.Skills;

/// <summary>Plays its first card as soon as the tank lives, once in a battle.</summary>
public sealed class SpawnPowerUpSkillController : PowerUpSkillController
{
    private bool _activated;

    protected override void OnFrame()
    {
        if (!_activated && Tank.Role.IsServer)
            _activated = UsePowerUps().Any();
    }
}
