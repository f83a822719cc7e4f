namespace Duskroll.Battle.Sim.Skills;

/// <summary>Plays the skill's first card when the tank has spawned, once per battle.</summary>
public sealed class SpawnPowerUpSkillController : PowerUpSkillController
{
    private bool _activated;

    protected override void OnFrame()
    {
        if (!_activated && Tank.Role.IsServer)
            _activated = UsePowerUps().Any();
    }
}
