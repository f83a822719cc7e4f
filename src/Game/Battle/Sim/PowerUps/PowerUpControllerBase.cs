using Duskroll.Battle.Net;
using Duskroll.Battle.Net.Messages;
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Sim.PowerUps;

/// <summary>Effect of a played card. The authority spawns, simulates and ends it; clients show its replicated state. Offline matches do
/// both.</summary>
public abstract class PowerUpControllerBase : NetworkComponent
{
    private const short Nobody = -1;

    private short _casterId = Nobody;
    private UniqueId _cardId;
    private bool _isShown;

    /// <summary>Raised when the effect deals or takes damage; the card's icon flashes.</summary>
    public event Action? EventPowerUpDamage;

    public event Action? EventDestroyed;

    /// <summary>Raised when the effect becomes visible, with the tank that played it.</summary>
    public event Action<TankController>? Shown;

    public TankController? Caster { get; private set; }

    /// <summary>Team of the caster, also for clients that don't know him, because he has left.</summary>
    public GameTeam Team { get; private set; }

    public PowerUpCardData? Card { get; private set; }

    /// <summary>Seconds since the start.</summary>
    public float Timer { get; protected set; }

    /// <summary>Identifies the effect's hits and its changes to tanks.</summary>
    public short Id { get; protected set; }

    public override int Channel => BattleMessages.StateChannel;

    /// <summary>Duration in seconds.</summary>
    protected float Duration { get; set; }

    /// <summary>True on the authority.</summary>
    protected bool RunSimulation { get; private set; }

    /// <summary>True when the effect ends with its caster's death.</summary>
    protected virtual bool NeedsCaster => true;

    /// <summary>True when the effect is also shown to players who joined after its caster had left. <see cref="Caster"/> is null for
    /// them, also in <see cref="BeginShowing"/> and <see cref="Shown"/>.</summary>
    protected virtual bool OutlivesCaster => false;

    /// <summary>Starts the effect on the authority.</summary>
    public void Activate(PowerUp powerUp, short id)
    {
        (Caster, Card, Id, Duration) = (powerUp.Caster, powerUp.CardData, id, powerUp.Time);
        (_casterId, Team, _cardId, RunSimulation) = (Caster.UserId, Caster.Team, Card.UniqueId, Caster.Role.Decides);
        Begin(Caster, powerUp.CastPosition);
        if (Caster.Role.Presents)
            Present();
    }

    /// <summary>True for tanks that the card helps: those of the caster's team, or only his own in modes without teams. It harms all
    /// others.</summary>
    public bool IsFor(TankController tank) => Team == GameTeam.None ? tank == Caster : tank.Team == Team;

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
        writer.WriteEnum(Team);
        writer.Write(_cardId);
    }

    protected virtual void ReadSetUp(NetworkReader reader)
    {
        (_casterId, Team, _cardId) = (reader.ReadInt16(), reader.ReadEnum<GameTeam>(), reader.ReadUniqueId());
        Card = App.NetworkManager.PowerUpCards.Get(_cardId);
    }

    /// <summary>Looks up the caster until it is known: tanks may be spawned after their effects. Waits for the local player's tank, too,
    /// which decides about friend or enemy.</summary>
    protected void ResolveCaster()
    {
        if (_isShown)
            return;
        Caster ??= App.NetworkManager.TankControllerFromId(_casterId);
        if ((Caster != null || OutlivesCaster) && App.NetworkManager.KnowsOwnSide)
            Present();
    }

    /// <summary>Applies the initial changes on the authority.</summary>
    protected virtual void Begin(TankController caster, Vector3 position)
    {
    }

    /// <summary>Applies changes on processes with a player.</summary>
    protected virtual void BeginShowing(TankController caster)
    {
    }

    /// <summary>Called in each physics step on the authority.</summary>
    protected virtual void Simulate()
    {
    }

    /// <summary>Called when the time is over or the caster is lost.</summary>
    protected virtual void TimeOver() => Finish();

    /// <summary>Reverts all changes, on every process.</summary>
    protected virtual void End()
    {
    }

    /// <summary>Ends the effect on all clients.</summary>
    protected void Finish() => Object.Destroy();

    protected override void OnPhysicsStep()
    {
        Timer += Clock.PhysicsDelta;
        if (!RunSimulation)
        {
            ResolveCaster();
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
