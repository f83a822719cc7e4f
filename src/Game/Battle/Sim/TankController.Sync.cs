using Duskroll.Battle.Net;
using Duskroll.Battle.Net.Messages;
using Duskroll.Battle.Sim.Skills;
using Duskroll.Engine.Multiplayer;
using Duskroll.Players;

namespace Duskroll.Battle.Sim;

// The state that the authority writes and the clients read, and the inputs that the authority takes.
public sealed partial class TankController
{
    /// <summary>As many as can be saved up: what a line held back for a moment is lost to nobody.</summary>
    private const int MostInputsQueued = 60;

    /// <summary>As many as a game sends at a time. What comes late, or was saved up, is driven in the steps after that: everybody sees on
    /// which way a tank gets somewhere.</summary>
    private const int MostInputsInStep = 3;

    /// <summary>What an input costs of the time that has passed, in seconds, and how much of it can be saved up.</summary>
    private const double SecondsOfInput = 0.03333333;
    private const double MostSecondsSaved = 2;

    /// <summary>How much of the way to the received state a watched tank goes in a second.</summary>
    private const float FollowRate = 2.333f;

    /// <summary>Seconds since its driver pushed the stick in which a watched tank still counts as driven: states come ten times a second,
    /// and inputs in batches.</summary>
    private const float StickPause = 0.3f;

    /// <summary>Seconds without a word after which a player's line is broken, or his game stands still.</summary>
    private const double LongestSilence = 1;

    private readonly SyncedData<float> _idle = new(0);
    private readonly List<UserInput> _userInputReceived = new(MostInputsQueued);
    private UserState _receivedStateFromServer;
    private UserState _currentServerState;
    private int _inputTicks;
    private double? _lastPacket;
    private double _packetRemaningTime;
    private bool _initialized;

    /// <summary>Where the tank was, on the authority.</summary>
    public PoseHistory History => field ??= new PoseHistory(Object);

    /// <summary>Takes the inputs of the player who drives this tank. Nobody plays faster than the clock: a batch that comes before its
    /// time is dropped.</summary>
    public void ServerRegisterUserInput(NetworkMessageList<UserInput> inputMsg)
    {
        var (now, cost) = (Clock.PhysicsTime, inputMsg.Count * SecondsOfInput);
        var budget = Math.Min(_packetRemaningTime + (_lastPacket is { } last ? now - last : cost), MostSecondsSaved);
        _lastPacket = now;
        if (cost > budget)
        {
            _packetRemaningTime = 0;
            return;
        }
        _packetRemaningTime = budget - cost;
        for (var i = 0; i < inputMsg.Count; i++)
            RegisterNetworkInput(inputMsg[i]);
    }

    /// <summary>Queues an input for the authority's next steps. What is not newer than the last one taken, and what finds the queue
    /// full, is dropped.</summary>
    public void RegisterNetworkInput(UserInput input)
    {
        var last = _userInputReceived.Count > 0 ? _userInputReceived[^1].Tick : _currentServerState.Tick;
        if (_networkManager.StopRegisteringInputs || _userInputReceived.Count >= MostInputsQueued || input.Tick <= last)
            return;
        _userInputReceived.Add(input);
    }

    /// <summary>Puts a state into the simulation. Energy and the times are not touched.</summary>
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
            TakeMovement(_currentServerState.Tick);
            TakeCondition();
        }
        _currentServerState.Serialize(writer);
        if (initial && UserProfile != null)
        {
            UserProfile.Serialize(writer);
            UserProfile.Stats.Serialize(writer);
        }
        return true;
    }

    public override void ReadState(NetworkReader reader, bool initial)
    {
        reader.FiniteOnly = true;
        _receivedStateFromServer = reader.Read<UserState>();
        if (initial)
        {
            UserProfile = reader.Read<BattleProfile>();
            UserProfile.Data = App.UserProfileData;
            UserProfile.Stats = reader.Read<BattleStats>();
            Tank = UserProfile.EquippedTank;
            ForceState(_receivedStateFromServer);
            ClearSkill(SkillClassify.Tech);
            AddSkill(UserProfile.EquippedTechSkill);
            UpdateStats();
            CreateEnergyBar();
            InitClientVars();
            _initialized = true;
        }
        var shells = Shells;
        var unconfirmed = _prediction.CountShotsAfter(_receivedStateFromServer.Tick);
        // A state from before the respawn may arrive after it.
        if (initial || _receivedStateFromServer.Energy > 0 || _receivedStateFromServer.Tick > _lastRespawnTick)
            Energy = _receivedStateFromServer.Energy;
        Shells = _receivedStateFromServer.Shells - unconfirmed;
        if (unconfirmed == 0)
            _gun.Progress = _receivedStateFromServer.Reload;
        TimeWithoutDamage = _receivedStateFromServer.TimeWithoutDamage;
        _idle.Set(_receivedStateFromServer.IdleTime, _receivedStateFromServer.Tick);
        if (initial && IsDead)
            HideOldWreck();
        if (IsLocalPlayer)
            _gameHud.UpdateReload(ReloadPercent, shells, Shells, MaxShells, CanFire);
        _gameHud.UpdateEnergyBar(UserId, _energy);
    }

    private void StepAsAuthority()
    {
        var count = Math.Min(_userInputReceived.Count, MostInputsInStep);
        _inputsInIce = Effects.IsFrozen ? _inputsInIce + count : 0;
        for (var i = 0; i < count; i++)
        {
            ApplyInput(_userInputReceived[i]);
            TakeMovement(_userInputReceived[i].Tick);
            History.Step();
        }
        _userInputReceived.RemoveRange(0, count);
        if (Clock.PhysicsTime - _lastPacket > LongestSilence)
            Halt();
        TakeCondition();
        ServerUpdate();
        if (!DontRespawn)
            CountDownToRespawn();
        MarkDirty();
    }

    private void TakeMovement(int tick)
    {
        _currentServerState.Tick = tick;
        _currentServerState.Position = Object.Position;
        _currentServerState.Rotation = _rotation;
        _currentServerState.Velocity = _velocity;
        _currentServerState.TurnVelocity = _turnVelocity;
        _currentServerState.TurretRotation = _turretRotation;
        _currentServerState.TurretTargetRotation = _turretTargetRotation;
    }

    /// <summary>Nobody drives it: it stands where it is and is hit nowhere else, and whoever watches it is to hear that.</summary>
    private void Halt()
    {
        History.Reset();
        _velocity = _turnVelocity = 0;
        TakeMovement(_currentServerState.Tick);
    }

    private void TakeCondition()
    {
        _currentServerState.Energy = _energy;
        _currentServerState.Shells = Shells;
        _currentServerState.Reload = ReloadPercent;
        _currentServerState.IdleTime = IdleTime;
        _currentServerState.TimeWithoutDamage = TimeWithoutDamage;
        _currentServerState.RespawnTime = _currentRespawnTime;
    }

    /// <summary>A tank that is only watched moves towards where it is said to be, and gets as fast as it is said to be: by that it
    /// sounds, raises dust and knocks things over.</summary>
    private void FollowReceivedState()
    {
        if (IsDead || _receivedStateFromServer.Tick <= _lastRespawnTick)
        {
            _velocity = 0;
            return;
        }
        const float share = FollowRate * Clock.PhysicsDelta;
        _velocity = Maths.Lerp(_velocity, _receivedStateFromServer.Velocity, share);
        var isDriven = _receivedStateFromServer.IdleTime < StickPause || _receivedStateFromServer.TurnVelocity != 0;
        _tankBody.SetEngineState(isDriven ? EngineState.Accelerating : EngineState.Idle);
        var (from, to) = (Object.Position, _receivedStateFromServer.Position);
        Object.SetPose(
            Vector3.Distance(from, to) > 20 ? to : Maths.Lerp(from, to, share),
            Maths.Nlerp(Object.Rotation, Maths.Euler(0, _receivedStateFromServer.Rotation, 0), share));
        _turretPivot.Rotation = Maths.Nlerp(
            _turretPivot.Rotation, Maths.Euler(0, _receivedStateFromServer.TurretRotation, 0), share);
    }
}
