using Duskroll.Battle.Net.Messages;
using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Net.Modes;

/// <summary>A team's flag. The authority decides when it is taken, dropped and returned; clients show that.</summary>
public sealed partial class FlagController : NetworkComponent
{
    /// <summary>Template id under which the authority announces flags to clients.</summary>
    public static readonly Guid TemplateId = new("5b1f2f0e-7c53-4f4e-9d0a-3a1c8e6f2b47");

    private const short Nobody = -1;

    /// <summary>Distance in metres at which a tank interacts with a flag or base.</summary>
    private const float Reach = 5;

    private const float CarriedScale = 0.6f;

    private TankNetworkManager _networkManager = null!;
    private short _capturedById = Nobody;
    private short _recoveredById = Nobody;
    private bool _inSpawn = true;
    private FlagState _flagState;
    private double _takenAt;
    private bool _setup;

    public enum FlagState
    {
        InSpawn = 0,
        Stolen = 1,
        Dropped = 2,
    }

    public event Action<TankController>? EventStolen;

    /// <summary>Raised when a tank returned its team's dropped flag.</summary>
    public event Action<TankController?>? EventRecovered;

    /// <summary>Raised while the carrier is at the flag's destination.</summary>
    public event Action<FlagController>? EventFlagInObjective;

    public event Action<FlagController, TankController>? EventCaptured;

    public event Action<FlagController>? EventFlagDropped;

    /// <summary>Raised only on the authority.</summary>
    public event Action? EventStateChanged;

    public GameTeam Team { get; set; } = GameTeam.None;

    public TankController? CapturedBy { get; private set; }

    [Unused]
    public bool InSpawn => _inSpawn;

    public FlagState State => _flagState;

    /// <summary>The flag's base, which is also its parent object.</summary>
    public SceneObject? Spawn
    {
        get;
        set
        {
            field = value;
            value?.AddChild(Object);
            Object.LocalPosition = Vector3.Zero;
        }
    }

    /// <summary>The base to which the other team must bring the flag.</summary>
    public SceneObject? Objective { get; set; }

    public override int Channel => BattleMessages.StateChannel;

    private BattleRole Role => new(this, _networkManager.OfflineMode);

    /// <summary>Sets up the flag on the authority.</summary>
    public void SetUp(GameTeam team, SceneObject spawn, SceneObject objective)
    {
        Team = team;
        (Spawn, Objective, _setup) = (spawn, objective, true);
    }

    /// <summary>Sets up the flag on a client, in its current state when the client joined late.</summary>
    public void SetUpLocal(SceneObject spawn, SceneObject objective)
    {
        var place = Object.Position;
        (Spawn, Objective, _setup) = (spawn, objective, true);
        if (_flagState == FlagState.InSpawn)
            return;
        // The carrier of a stolen flag may have left already.
        PlaceOnGround(place);
        if (_flagState == FlagState.Dropped)
            EventFlagDropped?.Invoke(this);
        else
            Show(Nobody, FlagState.InSpawn);
    }

    /// <summary>Returns the flag to its base after a capture.</summary>
    public void FlagCaptured()
    {
        if (!Role.Decides)
            return;
        CapturedBy = null;
        _capturedById = _recoveredById = Nobody;
        ReturnToBase();
        EventStateChanged?.Invoke();
    }

    public override bool WriteState(NetworkWriter writer, bool initial)
    {
        if (initial)
            writer.Write(Team.ToString());
        writer.Write(_capturedById);
        writer.Write(_recoveredById);
        writer.Write(_inSpawn);
        writer.WriteEnum(_flagState);
        return true;
    }

    public override void ReadState(NetworkReader reader, bool initial)
    {
        var (carrier, state) = (_capturedById, _flagState);
        if (initial)
            Team = Enum.TryParse<GameTeam>(reader.ReadString(), out var team) ? team : GameTeam.None;
        _capturedById = reader.ReadInt16();
        _recoveredById = reader.ReadInt16();
        _inSpawn = reader.ReadBool();
        _flagState = reader.ReadEnum<FlagState>();
        if (_setup)
            Show(carrier, state);
    }

    protected override void OnCreated() => _networkManager = App.NetworkManager;

    protected override void OnFrame()
    {
        var role = Role;
        // The result is final before the players get it: a later capture would be shown, but not counted.
        if (!_setup || !role.Decides || !_networkManager.IsRunning)
            return;
        var (carrier, state) = (_capturedById, _flagState);
        if (_flagState != FlagState.Stolen && FindTankInReach() is { } tank)
            Interact(tank);
        if (_flagState == FlagState.Stolen)
            Carry();
        MarkDirty();
        // In an offline match no state arrives from the network.
        if (role.IsOffline)
            Show(carrier, state);
    }

    /// <summary>Ignores the flag's own team while it is at its base: a defender there must not hide the attacker next to him.</summary>
    private TankController? FindTankInReach()
    {
        foreach (var client in _networkManager.SpawnedOnServer.Values)
        {
            if (client is { IsValid: true, TankController: { IsAlive: true } tank }
                && (_flagState == FlagState.Dropped || tank.Team != Team)
                && Vector3.Distance(tank.Object.Position, Object.Position) <= Reach)
                return tank;
        }
        return null;
    }

    private void Interact(TankController tank)
    {
        if (tank.Team == Team)
        {
            if (_flagState != FlagState.Dropped)
                return;
            _recoveredById = tank.UserId;
            ReturnToBase();
            Reward(tank, ScoresMath.RecoverFlag);
        }
        else
        {
            (CapturedBy, _capturedById, _recoveredById) = (tank, tank.UserId, Nobody);
            (_inSpawn, _flagState, _takenAt) = (false, FlagState.Stolen, Clock.Time);
            Object.Position = tank.Object.Position;
            Object.LocalScale = new Vector3(CarriedScale);
            Reward(tank, ScoresMath.StealFlag);
        }
        Log.Info($"Flag of team {Team}: {_flagState} by player {tank.UserId}");
        EventStateChanged?.Invoke();
    }

    private static void Reward(TankController tank, int score)
    {
        if (tank.UserProfile is { } profile)
            profile.Stats.Score += score;
    }

    private void Carry()
    {
        if (!CapturedBy.Exists() || CapturedBy.IsDead)
        {
            CapturedBy = null;
            _capturedById = _recoveredById = Nobody;
            _flagState = FlagState.Dropped;
            PlaceOnGround(Object.Position);
            EventStateChanged?.Invoke();
            return;
        }
        Object.Position = CapturedBy.Object.Position;
        // A flag taken inside the base has to be sent as stolen first: otherwise clients don't learn who captured it.
        if (Clock.Time - _takenAt > SendInterval && Vector3.Distance(Object.Position, Objective!.Position) < Reach)
            EventFlagInObjective?.Invoke(this);
    }

    private void ReturnToBase()
    {
        (_inSpawn, _flagState) = (true, FlagState.InSpawn);
        ResetPose();
    }

    private void ResetPose()
    {
        (Object.LocalPosition, Object.LocalRotation, Object.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
    }

    private void PlaceOnGround(Vector3 place)
    {
        Object.SetPose(place with { Y = 0 }, Quaternion.Identity);
        Object.LocalScale = Vector3.One;
    }
}
