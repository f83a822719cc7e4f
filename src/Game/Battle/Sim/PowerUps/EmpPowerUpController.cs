using Duskroll.Battle.Net;

namespace Duskroll.Battle.Sim.PowerUps;

/// <summary>Takes the minimap from every enemy of the one who played it. Bots, who have none, see less far.</summary>
public sealed class EmpPowerUpController : PowerUpControllerBase
{
    private readonly List<TankController> _jammed = [];

    protected override bool NeedsCaster => false;

    protected override void OnPhysicsStep()
    {
        base.OnPhysicsStep();
        // Who comes later is jammed, too.
        if (!RunSimulation)
        {
            Jam(App.NetworkManager.LocalController);
            return;
        }
        foreach (var client in App.NetworkManager.SpawnedOnServer.Values)
            Jam(client.IsValid ? client.TankController : null);
    }

    protected override void End()
    {
        foreach (var tank in _jammed)
            tank.Effects.EMP--;
    }

    private void Jam(TankController? tank)
    {
        if (tank == null || !IsEnemy(tank) || _jammed.Contains(tank))
            return;
        _jammed.Add(tank);
        tank.Effects.EMP++;
    }
}

/// <summary>Shows its player every enemy on the minimap. Bots know who is behind them.</summary>
public sealed class UavPowerUpController : PowerUpControllerBase
{
    private bool _isCounted;

    protected override bool NeedsCaster => false;

    protected override void Begin(TankController caster, Vector3 position) => Count(caster);

    protected override void BeginShowing(TankController caster) => Count(caster);

    protected override void End()
    {
        if (_isCounted)
            Caster!.Effects.UAV--;
    }

    private void Count(TankController caster)
    {
        if (_isCounted)
            return;
        _isCounted = true;
        caster.Effects.UAV++;
    }
}
