using Duskroll.Battle.Net;
using Duskroll.Data;

namespace Duskroll.Battle.Sim.PowerUps;

/// Takes the minimap from every enemy of the one who played it.
public sealed class EmpPowerUpController : PowerUpControllerBase
{
    private TankController? _localTank;
    private bool _isJammed;

    protected override bool NeedsCaster => false;

    protected override void OnPhysicsStep()
    {
        base.OnPhysicsStep();
        // The player's tank may come later.
        if (_localTank == null && Caster is { Role.Presents: true } && App.NetworkManager.LocalController is { } local)
            Jam(local);
    }

    protected override void End()
    {
        if (_isJammed)
            _localTank!.EMP--;
    }

    private void Jam(TankController local)
    {
        _localTank = local;
        _isJammed = local.Team == GameTeam.None ? local != Caster : local.Team != Caster!.Team;
        if (_isJammed)
            local.EMP++;
    }
}

/// Shows its player every enemy on the minimap.
public sealed class UavPowerUpController : PowerUpControllerBase
{
    private bool _isCounted;

    protected override bool NeedsCaster => false;

    protected override void BeginShowing(TankController caster)
    {
        caster.UAV++;
        _isCounted = true;
    }

    protected override void End()
    {
        if (_isCounted)
            Caster!.UAV--;
    }
}
