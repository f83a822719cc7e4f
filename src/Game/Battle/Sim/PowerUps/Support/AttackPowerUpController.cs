using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Sim.PowerUps.Support;

/// <summary>A card that sends something against the enemies of the one who played it.</summary>
public abstract class AttackPowerUpController : PowerUpControllerBase
{
    private readonly List<TankController> _enemies = [];

    /// <summary>One of its hits, on the tank that it struck.</summary>
    public event Action<TankController>? Struck;

    public float Radius { get; private set; }

    /// <summary>Seconds until it is there.</summary>
    public float Delay { get; private set; }

    /// <summary>Where the card was played.</summary>
    public Vector3 CastPosition { get; private set; }

    protected float DamageMultiplier { get; private set; }

    protected override void WriteSetUp(NetworkWriter writer)
    {
        writer.Write(Duration);
        writer.Write(Radius);
        writer.Write(CastPosition);
        base.WriteSetUp(writer);
        writer.Write(Id);
    }

    protected override void ReadSetUp(NetworkReader reader)
    {
        (Duration, Radius, CastPosition) = (reader.ReadFloat(), reader.ReadFloat(), reader.ReadVector3());
        base.ReadSetUp(reader);
        Id = reader.ReadInt16();
        Delay = (Card as AttackCardData)?.AnimDelay ?? 0;
        Object.Position = CastPosition;
    }

    protected override void Begin(TankController caster, Vector3 position)
    {
        var card = (AttackCardData)Card!;
        (Radius, Delay, DamageMultiplier, CastPosition) = (card.AreaRadius, card.AnimDelay, card.DamageMultiplier, position);
    }

    protected override void BeginShowing(TankController caster) => App.NetworkManager.PowerUpHitEvent += ShowHit;

    protected override void End()
    {
        if (App.IsValid)
            App.NetworkManager.PowerUpHitEvent -= ShowHit;
    }

    /// <summary>Whom it can strike now, on the side that decides, in its own order. It is the same list each time.</summary>
    protected List<TankController> FindLivingEnemies()
    {
        _enemies.Clear();
        foreach (var client in App.NetworkManager.SpawnedOnServer.Values)
        {
            if (client is { IsValid: true, TankController: { IsAlive: true } tank } && IsEnemy(tank))
                _enemies.Add(tank);
        }
        return _enemies;
    }

    protected static bool IsWithin(TankController tank, Vector3 middle, float radius) =>
        tank.IsAlive && Vector3.Distance(tank.Object.Position, middle) <= radius;

    protected void Hit(TankController tank) => App.NetworkManager.PowerUpHit(Caster!, tank, DamageMultiplier, Id);

    /// <summary>Hits every enemy within reach of a place, if there still is somebody whose enemy he can be.</summary>
    protected void HitAround(Vector3 middle)
    {
        if (!Caster.Exists())
            return;
        foreach (var tank in FindLivingEnemies())
        {
            if (IsWithin(tank, middle, Radius))
                Hit(tank);
        }
    }

    private void ShowHit(short target, short powerUp)
    {
        if (powerUp != Id || App.NetworkManager.TankControllerFromId(target) is not { } tank)
            return;
        Struck?.Invoke(tank);
        NotifyDamage();
    }
}
