/*
 * Answers each Shown event of the recovery card above it by making and beginning a separate effect
 * for every spawned tank that is alive and helped by the card; tanks that spawn afterwards are not
 * picked up until the next event.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim.PowerUps;

namespace Duskroll.Battle.View.Cards;

/// <summary>Shows the repair effect on each tank that a recovery card heals.</summary>
public sealed class RecoveryEffectController(Func<CardEffectController> make) : Component
{
    protected override void OnCreated()
    {
        var card = GetAbove<RecoveryPowerUpController>(inactive: true)
            ?? throw new InvalidOperationException($"{this} belongs to no recovery");
        card.Shown += _ =>
        {
            foreach (var tank in App.NetworkManager.SpawnedOnClient)
            {
                if (!tank.Exists() || !tank.IsAlive || !card.IsHelped(tank))
                    continue;
                var effect = make();
                Object.AddChild(effect.Object);
                effect.Begin(tank);
            }
        };
    }
}
