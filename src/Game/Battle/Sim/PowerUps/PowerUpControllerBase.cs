using Duskroll.Battle.Net;
using Duskroll.Battle.Net.Messages;
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Sim.PowerUps;

/// What a card does once it was played. The side that decides makes it, spawns it for all, times it and ends it; the others
/// show what its state says. An offline battle does both.
public abstract class PowerUpControllerBase : NetworkComponent
{
    private const short Nobody = -1;

    private short _casterId = Nobody;
    private UniqueId _cardId;
    private bool _isShown;

    /// It did harm, or took some: its card flashes.
    public event Action? EventPowerUpDamage;

    public event Action? EventDestroyed;

    /// It is to be seen from now on, at whom it was played.
    public event Action<TankController>? Shown;

    public TankController? Caster { get; private set; }

    public PowerUpCardData? Card { get; private set; }

    /// Seconds since it began.
    public float Timer { get; protected set; }

    /// By this number its hits and its changes to tanks are known.
    public short Id { get; protected set; }

    public override int Channel => BattleMessages.StateChannel;

    /// Seconds that it lasts.
    protected float Duration { get; set; }

    /// What it does is decided here.
    protected bool RunSimulation { get; private set; }

    /// It ends with the tank that played it.
    protected virtual bool NeedsCaster => true;

    /// Begins, on the side that decides.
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
        LookForCaster();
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

    /// The tank may come later than what it has played.
    protected void LookForCaster()
    {
        if (Caster == null && App.NetworkManager.TankControllerFromId(_casterId) is { } caster)
            Caster = caster;
        if (Caster != null)
            Present();
    }

    /// What it changes at once, on the side that decides.
    protected virtual void Begin(TankController caster, Vector3 position)
    {
    }

    /// What it changes where somebody may be watching.
    protected virtual void BeginShowing(TankController caster)
    {
    }

    /// A step of its work on the side that decides.
    protected virtual void Simulate()
    {
    }

    /// It has done its work, or lost its tank.
    protected virtual void TimeOver() => Finish();

    /// Takes back what it has changed, wherever that was.
    protected virtual void End()
    {
    }

    /// Ends it for all.
    protected void Finish() => Object.Destroy();

    protected override void OnPhysicsStep()
    {
        Timer += Clock.PhysicsDelta;
        if (!RunSimulation)
            return;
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

    /// Whom the caster's cards harm: every other tank where everybody fights for himself.
    protected bool IsEnemy(TankController tank) => Caster != null && tank != Caster && (tank.Team == GameTeam.None || tank.Team != Caster.Team);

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
