using Duskroll.Battle.Net;
using Duskroll.Battle.Net.Messages;
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Sim.PowerUps;

/// <summary>What a card does once it was played. The side that decides makes it, spawns it for all, times it and ends it; the others
/// show what its state says. An offline battle does both.</summary>
public abstract class PowerUpControllerBase : NetworkComponent
{
    private const short Nobody = -1;

    private short _casterId = Nobody;
    private UniqueId _cardId;
    private bool _isShown;

    /// <summary>It did harm, or took some: its card flashes.</summary>
    public event Action? EventPowerUpDamage;

    public event Action? EventDestroyed;

    /// <summary>It is to be seen from now on, at whom it was played.</summary>
    public event Action<TankController>? Shown;

    public TankController? Caster { get; private set; }

    public PowerUpCardData? Card { get; private set; }

    /// <summary>Seconds since it began.</summary>
    public float Timer { get; protected set; }

    /// <summary>By this number its hits and its changes to tanks are known.</summary>
    public short Id { get; protected set; }

    public override int Channel => BattleMessages.StateChannel;

    /// <summary>Seconds that it lasts.</summary>
    protected float Duration { get; set; }

    /// <summary>What it does is decided here.</summary>
    protected bool RunSimulation { get; private set; }

    /// <summary>It ends with the tank that played it.</summary>
    protected virtual bool NeedsCaster => true;

    /// <summary>Begins, on the side that decides.</summary>
    public void Activate(PowerUp powerUp, short id)
    {
        (Caster, Card, Id, Duration) = (powerUp.Caster, powerUp.CardData, id, powerUp.Time);
        (_casterId, _cardId, RunSimulation) = (Caster.UserId, Card.UniqueId, Caster.Role.Decides);
        Begin(Caster, powerUp.CastPosition);
        if (Caster.Role.Presents)
            Present();
    }

    public void NotifyDamage() => EventPowerUpDamage?.Invoke();

    public override bool WriteState(NetworkWriter writer, bool initial)
    {
        if (initial)
            WriteSetUp(writer);
        writer.Write(Timer);
        return true;
    }

    public override void ReadState(NetworkReader reader, bool initial)
    {
        if (initial)
            ReadSetUp(reader);
        Timer = reader.ReadFloat();
    }

    protected virtual void WriteSetUp(NetworkWriter writer)
    {
        writer.Write(_casterId);
        writer.Write(_cardId);
    }

    protected virtual void ReadSetUp(NetworkReader reader)
    {
        _casterId = reader.ReadInt16();
        _cardId = reader.ReadUniqueId();
        Card = App.NetworkManager.PowerUpCards.Get(_cardId);
    }

    /// <summary>The tank may come later than what it has played, and the own one later than both.</summary>
    protected void LookForCaster()
    {
        if (_isShown)
            return;
        Caster ??= App.NetworkManager.TankControllerFromId(_casterId);
        if (Caster != null && App.NetworkManager.KnowsOwnSide)
            Present();
    }

    /// <summary>What it changes at once, on the side that decides.</summary>
    protected virtual void Begin(TankController caster, Vector3 position)
    {
    }

    /// <summary>What it changes where somebody may be watching.</summary>
    protected virtual void BeginShowing(TankController caster)
    {
    }

    /// <summary>A step of its work on the side that decides.</summary>
    protected virtual void Simulate()
    {
    }

    /// <summary>It has done its work, or lost its tank.</summary>
    protected virtual void TimeOver() => Finish();

    /// <summary>Takes back what it has changed, wherever that was.</summary>
    protected virtual void End()
    {
    }

    /// <summary>Ends it for all.</summary>
    protected void Finish() => Object.Destroy();

    protected override void OnPhysicsStep()
    {
        Timer += Clock.PhysicsDelta;
        if (!RunSimulation)
        {
            LookForCaster();
            return;
        }
        MarkDirty();
        if (Timer >= Duration || (NeedsCaster && Caster is not { Destroyed: false, IsAlive: true }))
            TimeOver();
        else
            Simulate();
    }

    protected override void OnDestroyed()
    {
        End();
        EventDestroyed?.Invoke();
    }

    /// <summary>Whom the caster's cards harm: every other tank where everybody fights for himself.</summary>
    protected bool IsEnemy(TankController tank) =>
        Caster != null && tank != Caster && (tank.Team == GameTeam.None || tank.Team != Caster.Team);

    private void Present()
    {
        if (_isShown)
            return;
        _isShown = true;
        App.NetworkManager.ActivatePowerUpCardEnergyIcon(_casterId, _cardId, Object);
        BeginShowing(Caster!);
        Shown?.Invoke(Caster!);
    }
}
