using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Sim.PowerUps;

/// <summary>A card that changes the appearance of its caster's tank. The change is reverted when the last effect of the kind
/// ends.</summary>
public abstract class TimedPowerupController : PowerUpControllerBase
{
    /// <summary>True when the tank has no other effect of this kind.</summary>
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
