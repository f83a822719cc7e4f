using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Sim.Ammo;

/// <summary>The ground burns where a shell struck a tank, and hurts every enemy of the shooter who stands there.</summary>
public sealed class HightBoomAmmoController : SpecialAmmoController
{
    private readonly List<TankController> _burning = [];
    private GameTeam _selfTeam = GameTeam.None;
    private int _damage;
    private float _time;
    private int _nextDamage = 1;

    /// <summary>Seconds that the ground burns.</summary>
    public required float BurnTime { get; init; }

    /// <summary>Seconds after which a client takes its copy away.</summary>
    public required float ClientEffectTime { get; init; }

    public required float DamageInterval { get; init; }

    /// <summary>The share of the struck tank's whole energy that everybody loses each time.</summary>
    public required float DamagePercent { get; init; }

    public required float Radius { get; init; }

    protected override float ShownTime => BurnTime;

    /// <summary>Nobody stays in a fire for long.</summary>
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

    /// <summary>The struck tank may leave before the fire is out.</summary>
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
