using Duskroll.Battle.Net;
namespace Duskroll.Battle.Sim.PowerUps.Support;

/// <summary>One missile for every enemy who lives now, wherever he is.</summary>
public sealed class ExterminationPowerUpController : AttackPowerUpController
{
    private List<TankController> _targets = [];

    /// <summary>Whom the missiles follow.</summary>
    public IReadOnlyList<TankController> Targets => _targets;

    protected override bool NeedsCaster => false;

    protected override void Begin(TankController caster, Vector3 position)
    {
        base.Begin(caster, position);
        _targets = [.. FindLivingEnemies()];
        // The missiles strike a moment before it is gone.
        Duration = float.MaxValue;
    }

    /// <summary>Each side chooses for itself: those who can be seen here.</summary>
    protected override void BeginShowing(TankController caster)
    {
        base.BeginShowing(caster);
        if (!RunSimulation)
            _targets = [.. App.NetworkManager.SpawnedOnClient.Where(tank => tank.Exists() && tank.IsAlive && IsEnemy(tank))];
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
        Finish();
    }
}
