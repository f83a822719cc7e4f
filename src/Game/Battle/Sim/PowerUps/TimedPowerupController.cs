using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Sim.PowerUps;

/// <summary>A card that changes how its player's own tank looks. What several of them did together ends with the last one.</summary>
public abstract class TimedPowerupController : PowerUpControllerBase
{
    /// <summary>Whether the tank carries no other effect of this kind.</summary>
    public bool LastOfThisEffectOnCaster() =>
        Caster.Exists() && Caster.Object.GetAllBelow<TimedPowerupController>(inactive: true)
            .TrueForAll(other => other == this || other.GetType() != GetType() || other.Destroyed);

    protected abstract void WhenLifetimeBegins();

    protected abstract void WhenLifetimeEnds();

    protected override void BeginShowing(TankController caster)
    {
        Object.SetParent(caster.Object, keepPlace: false);
        WhenLifetimeBegins();
    }

    protected override void End()
    {
        if (LastOfThisEffectOnCaster())
            WhenLifetimeEnds();
    }
}
