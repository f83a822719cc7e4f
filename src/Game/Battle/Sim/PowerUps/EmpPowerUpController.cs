/*
 * Both effects work through counters on a tank's Effects, so overlapping cards add up and each
 * takes back only its own share in End. The jammer looks for new enemies in each physics step and
 * remembers whom it counted; the other effect counts its caster once.
 */
using Duskroll.Battle.Net;

namespace Duskroll.Battle.Sim.PowerUps;

/// <summary>Jams the minimap of all the caster's enemies. Bots see less far instead.</summary>
public sealed class EmpPowerUpController : PowerUpControllerBase
{
    private readonly List<TankController> _jammed = [];

    protected override bool NeedsCaster => false;

    protected override void OnPhysicsStep()
    {
        base.OnPhysicsStep();
        // Includes players who join later.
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
        // Without the list, EMP would rise in each step, while End lowers it once per tank.
        if (tank == null || IsFor(tank) || _jammed.Contains(tank))
            return;
        _jammed.Add(tank);
        tank.Effects.EMP++;
    }
}

/// <summary>Shows all enemies on the caster's minimap. Bots then know all enemies' positions.</summary>
public sealed class UavPowerUpController : PowerUpControllerBase
{
    private bool _isCounted;

    protected override bool NeedsCaster => false;

    protected override void Begin(TankController caster, Vector3 position) => Count(caster);

    protected override void BeginShowing(TankController caster) => Count(caster);

    protected override void End()
    {
        // On a client the effect can end before its caster was found; Caster is then null and
        // nothing was counted.
        if (_isCounted)
            Caster!.Effects.UAV--;
    }

    private void Count(TankController caster)
    {
        // Activate calls Begin and, where there is a player, BeginShowing, too.
        if (_isCounted)
            return;
        _isCounted = true;
        caster.Effects.UAV++;
    }
}
