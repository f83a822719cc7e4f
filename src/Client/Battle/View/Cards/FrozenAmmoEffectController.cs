/*
 * Joins a freezing-ammunition card to two visuals: the frost, which the base class runs, and the
 * ice, which hangs below this object until a shot freezes somebody. The card's Frozen event starts
 * the ice on the target and finishes the frost. The card's destruction breaks the ice.
 */
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.PowerUps;
using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View.Cards;

/// <summary>Frost on the gun that has freezing ammunition loaded, and ice on the tank that it hits.</summary>
public sealed class FrozenAmmoEffectController(ParticleEffect frost, FrozenController ice) : CardEffectController(frost)
{
    protected override void Build()
    {
        base.Build();
        Object.AddChild(ice.Object);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        var card = GetAbove<FrozenAmmoPowerUpController>(inactive: true)!;
        card.Frozen += AddFrozenEffect;
        card.EventDestroyed += RemoveFrozenEffect;
    }

    private void AddFrozenEffect(TankController target)
    {
        ice.StartFreezing(target);
        Finish();
    }

    private void RemoveFrozenEffect()
    {
        if (ice.Exists())
            ice.StopFreezing();
    }
}
