/*
 * Fixes its targets when the card starts, waits for Delay, then hits those still alive in a single
 * step and finishes.
 */
using Duskroll.Battle.Net;
namespace Duskroll.Battle.Sim.PowerUps.Support;

/// <summary>A homing missile for each living enemy.</summary>
public sealed class ExterminationPowerUpController : AttackPowerUpController
{
    private List<TankController> _targets = [];

    public IReadOnlyList<TankController> Targets => _targets;

    protected override bool NeedsCaster => false;

    protected override void Begin(TankController caster, Vector3 position)
    {
        base.Begin(caster, position);
        // Copied, because FindLivingEnemies clears and refills the same list on its next call.
        _targets = [.. FindLivingEnemies()];
        // Ends by itself after the missiles' impact.
        Duration = float.MaxValue;
    }

    /// <summary>Clients determine the targets themselves.</summary>
    protected override void BeginShowing(TankController caster)
    {
        base.BeginShowing(caster);
        if (!RunSimulation)
            _targets = [.. App.NetworkManager.SpawnedOnClient.Where(tank => tank.Exists() && tank.IsAlive && !IsFor(tank))];
    }

    protected override void Simulate()
    {
        if (Timer < Delay)
            return;
        if (Caster.Exists())
        {
            foreach (var tank in _targets.Where(tank => tank.Exists() && tank.IsAlive))
                Hit(tank);
        }
        // Reached without a caster too: with Duration at float.MaxValue, the time limit wouldn't
        // end the card.
        Finish();
    }
}
