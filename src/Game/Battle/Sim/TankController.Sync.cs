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

    /// <summary>Interpolation speed of other players' tanks, as a share of the remaining distance per second.</summary>
    private const float FollowRate = 2.333f;

    /// <summary>The same for their velocity: fast enough for sounds and dust to begin with the movement, and smooth between two
    /// states.</summary>
    private const float VelocityFollowRate = 10;

    /// <summary>Speed in metres per second at which others can push a standing tank.</summary>
    private const float PushedSpeed = 4;

    /// <summary>Seconds without movement input after which another player's tank counts as undriven. States arrive ten times a second,
    /// inputs in batches.</summary>
    private const float StickPause = 0.3f;

    /// <summary>Seconds without new movement in the received states after which another player's tank comes to rest: the server is
    /// unreachable, or that player is.</summary>
    private const double MovementTimeout = 0.5;

    /// <summary>Seconds without inputs after which the player counts as disconnected, or his game as frozen. Until then the tank keeps its
    /// speed: delayed inputs continue from it, as they already did on the player's screen.</summary>
    private const double InputTimeout = MaxSavedSeconds;

    private readonly SyncedData<float> _idle = new(0);
    private readonly List<UserInput> _userInputReceived = new(MaxQueuedInputs);
    private UserState _receivedStateFromServer;
    private double _lastMovement;
    private UserState _currentServerState;

    /// <summary>Movement per second between the last two received states.</summary>
    private Vector3 _receivedMovement;

    private double? _lastPacket;

    /// <summary>Full at first: when the first inputs arrive late, the next ones come sooner after them than they were sent.</summary>
    private double _packetRemaningTime = MaxSavedSeconds;

    /// <summary>Position in the last state that a client has received.</summary>
    public Vector3 ReceivedPosition => _receivedStateFromServer.Position;

    /// <summary>Past poses of the tank, on the authority.</summary>
    public PoseHistory History => field ??= new PoseHistory(Object);

    /// <summary>Queues the inputs received from the tank's player. Batches beyond the rate limit are dropped, so that nobody plays faster
    /// than the clock.</summary>
    public void ServerRegisterUserInput(NetworkMessageList<UserInput> inputMsg)
    {
        var (now, cost) = (Clock.PhysicsTime, inputMsg.Count * SecondsOfInput);
        var budget = Math.Min(_packetRemaningTime + (now - (_lastPacket ?? now)), MaxSavedSeconds);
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
        var former = _receivedStateFromServer;
        _receivedStateFromServer = reader.Read<UserState>();
        var ticks = _receivedStateFromServer.Tick - former.Tick;
        if (ticks > 0)
            _lastMovement = Clock.PhysicsTime;
        // A respawn is no movement. While inputs are late, the tank most likely drives on.
        if (former.Tick <= _lastRespawnTick || (ticks <= 0 && _receivedStateFromServer.IdleTime >= StickPause))
            _receivedMovement = Vector3.Zero;
        else if (ticks > 0)
            _receivedMovement = (_receivedStateFromServer.Position - former.Position) / (ticks * Clock.PhysicsDelta);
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
        if (Clock.PhysicsTime - _lastPacket > InputTimeout)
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

    /// <summary>Stops a tank whose player is disconnected, for all clients and for lag compensation.</summary>
    private void Halt()
    {
        History.Reset();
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

    /// <summary>Interpolation: another player's tank moves towards its received state. The speed follows, too, for sounds, dust and
    /// collisions with objects.</summary>
    private void FollowReceivedState()
    {
        if (IsDead || _receivedStateFromServer.Tick <= _lastRespawnTick)
        {
            _velocity = 0;
            return;
        }
        const float share = FollowRate * Clock.PhysicsDelta;
        // Without new movement the tank comes to rest, but not as suddenly as in a collision.
        var hasMovement = Clock.PhysicsTime - _lastMovement < MovementTimeout;
        var (speed, rate) = hasMovement ? (_receivedStateFromServer.Velocity, VelocityFollowRate) : (0, FollowRate);
        _velocity = Maths.Lerp(_velocity, speed, rate * Clock.PhysicsDelta);
        var isDriven = hasMovement && (_receivedStateFromServer.IdleTime < StickPause || _receivedStateFromServer.TurnVelocity != 0);
        _tankBody.SetEngineState(isDriven ? EngineState.Accelerating : EngineState.Idle);
        var (from, to, turret) = (Object.Position, _receivedStateFromServer.Position + FollowingLag(), _turretPivot.Rotation);
        // The hull is ahead of interpolation, too: otherwise the tank would slide sideways through curves.
        var yaw = _receivedStateFromServer.Rotation + (_receivedStateFromServer.TurnVelocity / FollowRate);
        Object.SetPose(
            Vector3.Distance(from, to) > 20 ? to : Maths.Lerp(from, to, share),
            Maths.Nlerp(Object.Rotation, Maths.Euler(0, yaw, 0), share));
        // Read before the hull turns, which takes the turret along: the gun stays on its target.
        _turretPivot.Rotation = Maths.Nlerp(turret, Maths.Euler(0, _receivedStateFromServer.TurretRotation, 0), share);
    }

    /// <summary>The distance by which interpolation alone would leave the tank behind: metres at full speed, in the way of whoever follows
    /// it. Computed from its movement, since a tank that pushes a wall has a velocity, too; limited, since one that has just hit a wall has
    /// none.</summary>
    private Vector3 FollowingLag()
    {
        var speed = MathF.Max(MathF.Abs(_receivedStateFromServer.Velocity), PushedSpeed);
        return Maths.MoveTowards(Vector3.Zero, _receivedMovement, speed) / FollowRate;
    }
}
