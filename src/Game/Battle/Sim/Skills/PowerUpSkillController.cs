using Duskroll.Battle.Net;
using Duskroll.Battle.Sim.PowerUps;

namespace Duskroll.Battle.Sim.Skills;

/// <summary>Plays the skill's cards for free, only on a room server. Waits until one of them has ended before it can do so again.</summary>
public abstract class PowerUpSkillController : SkillControllerBase
{
    private readonly List<PowerUp> _powerUps = [];
    private bool _ready = true;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        foreach (var powerUp in _powerUps)
            powerUp.Controller?.EventDestroyed -= Reset;
    }

    /// <summary>Lazy: each card is played when the sequence is enumerated.</summary>
    protected IEnumerable<PowerUp> UsePowerUps()
    {
        if (!Tank.Role.IsServer || Tank.IsDead)
            yield break;
        foreach (var card in Data.PowerUps)
        {
            if (App.NetworkManager.UsePowerUp(card, Tank) is not { } powerUp)
                continue;
            _powerUps.Add(powerUp);
            yield return powerUp;
        }
    }

    protected void ActivateUniquely()
    {
        if (!_ready)
            return;
        foreach (var powerUp in UsePowerUps())
        {
            if (powerUp.Controller is not { } controller)
                continue;
            _ready = false;
            controller.EventDestroyed += Reset;
        }
    }

    private void Reset() => _ready = true;
}
