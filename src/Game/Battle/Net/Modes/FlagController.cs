using Duskroll.Battle.Net.Messages;
using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Net.Modes;

/// <summary>A team's flag. The match authority decides who takes it, drops it and brings it back; the other runs show that.</summary>
public sealed partial class FlagController : NetworkComponent
{
    /// <summary>By this number clients know what to make.</summary>
    public static readonly Guid TemplateId = new("5b1f2f0e-7c53-4f4e-9d0a-3a1c8e6f2b47");

    private const short Nobody = -1;

    /// <summary>How near a tank must come to a flag or a base.</summary>
    private const float Reach = 5;

    private const float CarriedScale = 0.6f;

    private TankNetworkManager _networkManager = null!;
    private short _capturedById = Nobody;
    private short _recoveredById = Nobody;
    private bool _inSpawn = true;
    private FlagState _flagState;
    private bool _setup;

    public enum FlagState
    {
        InSpawn = 0,
        Stolen = 1,
        Dropped = 2,
    }

    /// <summary>A tank took the flag.</summary>
    public event Action<TankController>? EventStolen;

    /// <summary>A tank brought its own dropped flag back.</summary>
    public event Action<TankController?>? EventRecovered;

    /// <summary>Who carries the flag is where it has to go.</summary>
    public event Action<FlagController>? EventFlagInObjective;

    public event Action<FlagController, TankController>? EventCaptured;

    public event Action<FlagController>? EventFlagDropped;

    /// <summary>Raised on the side that decides only.</summary>
    public event Action? EventStateChanged;

    public GameTeam Team { get; set; } = GameTeam.None;

    public TankController? CapturedBy { get; private set; }

    [Unused]
    public bool InSpawn => _inSpawn;

    public FlagState State => _flagState;

    /// <summary>Its home. The flag hangs under it.</summary>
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

    /// <summary>Where the other team must bring it.</summary>
    public SceneObject? Objective { get; set; }

    public override int Channel => BattleMessages.StateChannel;

    private BattleRole Role => new(this, _networkManager.OfflineMode);

    /// <summary>Begins on the side that decides.</summary>
    public void SetUp(GameTeam team, SceneObject spawn, SceneObject objective)
    {
        Team = team;
        (Spawn, Objective, _setup) = (spawn, objective, true);
    }

    /// <summary>Begins on a client, which was told the team. Who comes late finds the flag where it is.</summary>
    public void SetUpLocal(SceneObject spawn, SceneObject objective)
    {
        var place = Object.Position;
        (Spawn, Objective, _setup) = (spawn, objective, true);
        if (_flagState == FlagState.Dropped)
        {
            Lay(place);
            EventFlagDropped?.Invoke(this);
        }
        else if (_flagState == FlagState.Stolen)
            Show(Nobody, FlagState.InSpawn);
    }

    /// <summary>The other team has it where it wanted it: the flag goes home.</summary>
    public void FlagCaptured()
    {
        if (!Role.Decides)
            return;
        CapturedBy = null;
        _capturedById = _recoveredById = Nobody;
        GoHome();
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
        if (!_setup || !role.Decides)
            return;
        var (carrier, state) = (_capturedById, _flagState);
        if (_flagState != FlagState.Stolen && FindTankInReach() is { } tank)
            Meet(tank);
        if (_flagState == FlagState.Stolen)
            Carry();
        MarkDirty();
        // Nobody else tells an offline match what changed.
        if (role.IsOffline)
            Show(carrier, state);
    }

    /// <summary>At its home its own team has nothing to do with it, and a guard there must not hide the thief beside him.</summary>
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

    private void Meet(TankController tank)
    {
        if (tank.Team == Team)
        {
            if (_flagState != FlagState.Dropped)
                return;
            _recoveredById = tank.UserId;
            GoHome();
            Reward(tank, ScoresMath.RecoverFlag);
        }
        else
        {
            (CapturedBy, _capturedById, _recoveredById) = (tank, tank.UserId, Nobody);
            (_inSpawn, _flagState) = (false, FlagState.Stolen);
            Object.Position = tank.Object.Position;
            Object.LocalScale = new Vector3(CarriedScale);
            Reward(tank, ScoresMath.StealFlag);
        }
        Log.Info($"{tank.UserProfile?.Nickname} {_flagState}");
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
            Lay(Object.Position);
            EventStateChanged?.Invoke();
            return;
        }
        Object.Position = CapturedBy.Object.Position;
        if (Vector3.Distance(Object.Position, Objective!.Position) < Reach)
            EventFlagInObjective?.Invoke(this);
    }

    private void GoHome()
    {
        (_inSpawn, _flagState) = (true, FlagState.InSpawn);
        Stand();
    }

    private void Stand()
    {
        (Object.LocalPosition, Object.LocalRotation, Object.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
    }

    private void Lay(Vector3 place)
    {
        Object.SetPose(place with { Y = 0 }, Quaternion.Identity);
        Object.LocalScale = Vector3.One;
    }
}
