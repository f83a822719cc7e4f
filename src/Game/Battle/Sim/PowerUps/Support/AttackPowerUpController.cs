using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Sim.PowerUps.Support;

/// <summary>A card that attacks the caster's enemies.</summary>
public abstract class AttackPowerUpController : PowerUpControllerBase
{
    private readonly List<TankController> _enemies = [];
    private float _positionTime;

    /// <summary>Raised for each hit, with the tank that was hit.</summary>
    public event Action<TankController>? Struck;

    public float Radius { get; private set; }

    /// <summary>Seconds until the arrival.</summary>
    public float Delay { get; private set; }

    /// <summary>Position where the card was played.</summary>
    public Vector3 CastPosition { get; private set; }

    /// <summary>Position of the vehicle that the card has called.</summary>
    public Vector3 Position { get; protected set => (field, _positionTime) = (value, Timer); }

    /// <summary>The card's time at which the vehicle was at <see cref="Position"/>. The authority always knows the latest one, also while
    /// the vehicle stands still.</summary>
    public float PositionTime => RunSimulation ? Timer : _positionTime;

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

    /// <summary>All enemies that can be attacked now. Only on the authority. The list is reused by the next call.</summary>
    protected List<TankController> FindLivingEnemies()
    {
        _enemies.Clear();
        foreach (var client in App.NetworkManager.SpawnedOnServer.Values)
        {
            if (client is { IsValid: true, TankController: { IsAlive: true } tank } && !IsFor(tank))
                _enemies.Add(tank);
        }
        return _enemies;
    }

    protected static bool IsWithin(TankController tank, Vector3 middle, float radius) =>
        tank.IsAlive && Vector3.Distance(tank.Object.Position, middle) <= radius;

    protected void Hit(TankController tank) => App.NetworkManager.PowerUpHit(Caster!, tank, DamageMultiplier, Id);

    /// <summary>Hits all enemies within the radius, if the caster is still in the match.</summary>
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
