using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Sim.Ammo;

/// <summary>Burning ground where a shell hit a tank; damages all of the shooter's enemies inside.</summary>
public sealed class HightBoomAmmoController : SpecialAmmoController
{
    private readonly List<TankController> _burning = [];
    private GameTeam _selfTeam = GameTeam.None;
    private int _damage;
    private float _time;
    private int _nextDamage = 1;

    /// <summary>Duration in seconds.</summary>
    public required float BurnTime { get; init; }

    /// <summary>Seconds after which a client removes its copy.</summary>
    public required float ClientEffectTime { get; init; }

    public required float DamageInterval { get; init; }

    /// <summary>Damage per interval, as a share of the hit tank's maximum energy; the same for everybody.</summary>
    public required float DamagePercent { get; init; }

    public required float Radius { get; init; }

    protected override float ShownTime => BurnTime;

    /// <summary>Assumes two intervals: tanks leave a fire soon.</summary>
    public override float WorthAgainst(TankController target) => 2 * DamagePercent;

    public override void ReadState(NetworkReader reader, bool initial)
    {
        base.ReadState(reader, initial);
        Show();
    }

    protected override void AttachOwner(TankController owner)
    {
        base.AttachOwner(owner);
        _selfTeam = owner.Team;
    }

    /// <summary>The damage is computed here, since the tank may leave before the fire ends.</summary>
    protected override void AttachTarget(TankController target)
    {
        base.AttachTarget(target);
        _damage = (int)MathF.Ceiling(DamagePercent * target.MaxEnergy);
    }

    protected override void OnPhysicsStep()
    {
        _time += Clock.PhysicsDelta;
        if (_time > (RunSimulation ? BurnTime : ClientEffectTime))
        {
            Finish();
            return;
        }
        if (!RunSimulation || _time <= DamageInterval * _nextDamage)
            return;
        _nextDamage++;
        _burning.Clear();
        foreach (var client in App.NetworkManager.SpawnedOnServer.Values)
        {
            if (client is { IsValid: true, TankController: { } tank } && IsEnemy(tank) && IsInsideArea(tank))
                _burning.Add(tank);
        }
        foreach (var tank in _burning)
            tank.InflictDamage(_damage, Owner!, Source);
    }

    private bool IsEnemy(TankController tank) => _selfTeam == GameTeam.None ? tank != Owner : tank.Team != _selfTeam;

    private bool IsInsideArea(TankController tank) => tank.IsAlive && Vector3.Distance(Object.Position, tank.Object.Position) <= Radius;
}
