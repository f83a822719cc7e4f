using Duskroll.Battle.Net;
using Duskroll.Battle.Net.Messages;
using Duskroll.Battle.Sim.Skills;
using Duskroll.Engine.Multiplayer;
using Duskroll.Players;

namespace Duskroll.Battle.Sim;

// State replication: the authority writes states and applies received inputs; clients read the states.
public sealed partial class TankController
{
    /// <summary>Capacity of the input queue: all that <see cref="MaxSavedSeconds"/> allow, so that a short network delay loses
    /// nothing.</summary>
    private const int MaxQueuedInputs = 60;

    /// <summary>Maximum number of inputs per physics step. Further ones follow in the next steps, so that a tank moves visibly instead of
    /// teleporting.</summary>
    private const int MaxInputsPerStep = 3;

    /// <summary>Rate limit for inputs: seconds per input, and the maximum of unused seconds that accumulate.</summary>
    private const double SecondsOfInput = 0.03333333;
    private const double MaxSavedSeconds = 2;

    private readonly DeadReckoning _reckoning;
    private readonly SyncedData<float> _idle = new(0);
    private readonly List<UserInput> _userInputReceived = new(MaxQueuedInputs);
    private UserState _receivedStateFromServer;
    private UserState _currentServerState;

    private double? _lastPacket;

    /// <summary>Seconds of input that the player may send at once. Full at first: when the first inputs arrive late, the next ones come
    /// sooner after them than they were sent.</summary>
    private double _inputBudget = MaxSavedSeconds;

    /// <summary>Position in the last state that a client has received.</summary>
    public Vector3 ReceivedPosition => _receivedStateFromServer.Position;

    /// <summary>Past poses of the tank, on the authority.</summary>
    public PoseHistory History => field ??= new PoseHistory(Object);

    /// <summary>Queues the inputs received from the tank's player. Batches beyond the rate limit are dropped, so that nobody plays faster
    /// than the clock.</summary>
    public void ServerRegisterUserInput(NetworkMessageList<UserInput> inputMsg)
    {
        var (now, cost) = (Clock.PhysicsTime, inputMsg.Count * SecondsOfInput);
        var budget = Math.Min(_inputBudget + (now - (_lastPacket ?? now)), MaxSavedSeconds);
        _lastPacket = now;
        if (cost > budget)
        {
            _inputBudget = 0;
            return;
        }
        _inputBudget = budget - cost;
        for (var i = 0; i < inputMsg.Count; i++)
            RegisterNetworkInput(inputMsg[i]);
    }

    /// <summary>Queues an input for the authority's next steps. Dropped when it isn't newer than the last one or the queue is
    /// full.</summary>
    public void RegisterNetworkInput(UserInput input)
    {
        var last = _userInputReceived.Count > 0 ? _userInputReceived[^1].Tick : _currentServerState.Tick;
        if (_networkManager.StopRegisteringInputs || _userInputReceived.Count >= MaxQueuedInputs || input.Tick <= last)
            return;
        _userInputReceived.Add(input);
    }

    /// <summary>Applies a received state to the simulation, except energy and times.</summary>
    public void ForceState(in UserState state)
    {
        _velocity = state.Velocity;
        _turnVelocity = state.TurnVelocity;
        _rotation = state.Rotation;
        _turretRotation = state.TurretRotation;
        _turretTargetRotation = state.TurretTargetRotation;
        _turretVelocity = 0;
        (_gun.Progress, _gun.Shells) = (state.Reload, state.Shells);
        Object.SetPose(state.Position, Maths.Euler(0, _rotation, 0));
        _turretPivot.Rotation = Maths.Euler(0, _turretRotation, 0);
    }

    protected override void OnServerStart()
    {
        InitState();
        History.Reset();
    }

    public override bool WriteState(NetworkWriter writer, bool initial)
    {
        if (initial)
        {
            StoreMovement(_currentServerState.Tick);
            StoreCondition();
        }
        _currentServerState.Serialize(writer);
        if (initial && UserProfile != null)
        {
            UserProfile.Serialize(writer);
            UserProfile.Stats.Serialize(writer);
            WriteEffects(writer);
        }
        return true;
    }

    public override void ReadState(NetworkReader reader, bool initial)
    {
        reader.FiniteOnly = true;
        var isRespawn = _receivedStateFromServer.Tick <= _lastRespawnTick;
        _receivedStateFromServer = reader.Read<UserState>();
        _reckoning.Add(_receivedStateFromServer, isRespawn);
        if (initial)
        {
            UserProfile = reader.Read<BattleProfile>();
            UserProfile.Data = App.UserProfileData;
            UserProfile.Stats = reader.Read<BattleStats>();
            Tank = UserProfile.EquippedTank;
            ForceState(_receivedStateFromServer);
            ClearSkill(SkillClassify.Tech);
            AddSkill(UserProfile.EquippedTechSkill);
            ReadEffects(reader);
            UpdateStats();
            CreateEnergyBar();
        }
        var shells = Shells;
        var unconfirmed = _prediction.CountShotsAfter(_receivedStateFromServer.Tick);
        if (initial || !IsFromEarlierLife(_receivedStateFromServer))
        {
            Energy = _receivedStateFromServer.Energy;
            Shells = _receivedStateFromServer.Shells - unconfirmed;
            if (unconfirmed == 0)
                _gun.Progress = _receivedStateFromServer.Reload;
        }
        TimeWithoutDamage = _receivedStateFromServer.TimeWithoutDamage;
        _idle.Set(_receivedStateFromServer.IdleTime, _receivedStateFromServer.Tick);
        if (initial && IsDead)
            HideOldWreck();
        if (IsLocalPlayer)
            _gameHud.UpdateReload(ReloadPercent, shells, Shells, MaxShells, CanFire);
        _gameHud.UpdateEnergyBar(UserId, _energy);
    }

    /// <summary>True for a state from before a death or a respawn that arrives after it. Only a respawn revives a tank.</summary>
    private bool IsFromEarlierLife(in UserState state) => IsDead ? state.Energy > 0 : state.Energy <= 0 && state.Tick <= _lastRespawnTick;

    private void StepAsAuthority()
    {
        var count = Math.Min(_userInputReceived.Count, MaxInputsPerStep);
        _inputsInIce = Effects.IsFrozen ? _inputsInIce + count : 0;
        for (var i = 0; i < count; i++)
        {
            ApplyInput(_userInputReceived[i]);
            StoreMovement(_userInputReceived[i].Tick);
            History.Step();
        }
        _userInputReceived.RemoveRange(0, count);
        if (Clock.PhysicsTime - _lastPacket > MaxSavedSeconds)
            History.Reset();
        // Until the connection is lost, the tank keeps its speed: delayed inputs continue from it, as they did on the player's screen.
        if (Network.Owner is { IsConnected: false })
            Halt();
        StoreCondition();
        ServerUpdate();
        if (!DontRespawn)
            CountDownToRespawn();
        MarkDirty();
    }

    private void StoreMovement(int tick)
    {
        _currentServerState.Tick = tick;
        _currentServerState.Position = Object.Position;
        _currentServerState.Rotation = _rotation;
        _currentServerState.Velocity = _velocity;
        _currentServerState.TurnVelocity = _turnVelocity;
        _currentServerState.TurretRotation = _turretRotation;
        _currentServerState.TurretTargetRotation = _turretTargetRotation;
    }

    /// <summary>Stops a tank whose player is disconnected, for all clients.</summary>
    private void Halt()
    {
        _velocity = _turnVelocity = 0;
        StoreMovement(_currentServerState.Tick);
    }

    private void StoreCondition()
    {
        _currentServerState.Energy = _energy;
        _currentServerState.Shells = Shells;
        _currentServerState.Reload = ReloadPercent;
        _currentServerState.IdleTime = IdleTime;
        _currentServerState.TimeWithoutDamage = TimeWithoutDamage;
        _currentServerState.RespawnTime = _currentRespawnTime;
    }

    /// <summary>Another player's tank stands while it is destroyed, and until the first state of its next life.</summary>
    private void FollowReceivedState() =>
        _velocity = IsDead || _receivedStateFromServer.Tick <= _lastRespawnTick ? 0 : _reckoning.Step();
}
