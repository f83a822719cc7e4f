using System.Collections;
using Duskroll.Battle.Net.Messages;
using Duskroll.Engine.Multiplayer;
using Duskroll.Engine.Physics;

namespace Duskroll.Battle.Sim;

// Energy, death, respawn, and how far the radio reaches.
public sealed partial class TankController
{
    private const int MostCombos = 10;
    private const uint RpcRespawn = 0x9BC2062C;

    private int _energy;
    private int _comboMultiplier;
    private float _respawnTime = 10;
    private float _currentRespawnTime;
    private bool _waitingToRespawn;
    private int _lastRespawnTick;
    private float _radioSignal = 1000;

    /// <summary>This tank destroyed another.</summary>
    public event Action<TankController>? EventKilled;

    public event Action? EventRespawn;

    public event Action? Exploded;

    public event Action? Died;

    public int Energy
    {
        get => _energy;
        set => _energy = Math.Clamp(value, 0, MaxEnergy);
    }

    public int MaxEnergy => CurrentAttributes.TotalEnergy;

    public float EnergyRatio => (float)_energy / MaxEnergy;

    public bool FullEnergy => EnergyRatio >= 1;

    public bool LowEnergy => EnergyRatio < 0.5f;

    public bool IsAlive => _energy > 0;

    public bool IsDead => !IsAlive;

    /// <summary>How long it has been waiting for its next life.</summary>
    public float SecondsDead => IsDead ? _currentRespawnTime : 0;

    /// <summary>The id of the last killer; -1 when there is none or it was paid back.</summary>
    public short WhoKilledMe { get; set; } = -1;

    /// <summary>Kills since the last death.</summary>
    public int ComboMultiplier
    {
        get => _comboMultiplier;
        set
        {
            _comboMultiplier = Math.Clamp(value, 0, MostCombos);
            if (UserProfile?.Stats is { } stats)
                stats.MaxComboMultiplier = Math.Max(stats.MaxComboMultiplier, _comboMultiplier);
        }
    }

    /// <summary>Who helped with this tank's last death.</summary>
    public TankController? Assisted { get; private set; }

    /// <summary>A death is final.</summary>
    public bool DontRespawn { get; set; }

    /// <summary>The local player watches the others after a final death.</summary>
    public bool Spectating { get; private set; }

    /// <summary>Dies without an explosion.</summary>
    public bool SkipKillFeedback { get; set; }

    /// <summary>Stays in sight after death.</summary>
    public bool SkipHideTankVisual { get; set; }

    public float IdleTime => _idle.Value;

    /// <summary>The side that decides found this tank destroyed. Online the death follows at once; offline it comes with the
    /// report of the kill, which there is none of when the killer has left.</summary>
    public void ServerRegisterUserKilled(TankController? who)
    {
        _energy = 0;
        _gun.Shells = 0;
        _gun.StopLoading();
        if (!who.Exists())
            DieByNobody();
        else if (!_offlinePlay)
            ClientKilled(who, false);
    }

    /// <summary>The killer has left, or this tank's player.</summary>
    public void DieByNobody()
    {
        ComboMultiplier = 0;
        WhoKilledMe = -1;
        Die(false);
    }

    public void ClientKilled(TankController? who, bool isKillCam)
    {
        var role = Role;
        if (!who.Exists() || (isKillCam && role.IsClient))
            return;
        ComboMultiplier = 0;
        WhoKilledMe = who.UserId;
        who.ComboMultiplier++;
        if (role.Decides)
            HandleAssist(who);
        Die(isKillCam);
    }

    /// <summary>Credits who took most of this tank's energy, if that was at least half of it and it is not the killer.</summary>
    public void HandleAssist(TankController who)
    {
        TankController? best = null;
        var most = 0;
        foreach (var (attacker, taken) in _damagesReceived)
        {
            if (best == null || taken > most)
                (best, most) = (attacker, taken);
        }
        Assisted = most >= MaxEnergy / 2 && best.Exists() && best.UserId != who.UserId ? best : null;
    }

    /// <summary>Who took most of this tank's energy in this life and is still in the match; none where nobody else did.</summary>
    public TankController? FindWorstEnemy() => _damagesReceived.Where(taken => taken.Value > 0 && taken.Key.Exists() && taken.Key != this)
        .OrderByDescending(static taken => taken.Value).FirstOrDefault().Key;

    public void ClearAssists()
    {
        _damagesReceived.Clear();
        Assisted = null;
    }

    public void FullRecover()
    {
        _energy = MaxEnergy;
        ClearAssists();
    }

    /// <summary>This tank destroyed the target.</summary>
    public void Killed(TankController target) => EventKilled?.Invoke(target);

    public void Explode()
    {
        _tankBody.Explode();
        Exploded?.Invoke();
        StartRoutine(HideWreck(2));
    }

    /// <summary>Makes a tank ready for a new life, wherever it stands.</summary>
    public void Reset()
    {
        _energy = MaxEnergy;
        _gun.Fill();
        TimeWithoutDamage = 0;
        _idle.Force(0);
    }

    public void Respawn(Vector3 spawnPos, Quaternion spawnRot)
    {
        if (DontRespawn)
            return;
        var yaw = Maths.ToEuler(spawnRot).Y;
        ForceState(new UserState
        {
            Tick = _inputTicks,
            Position = spawnPos,
            Rotation = yaw,
            TurretRotation = yaw,
            TurretTargetRotation = yaw,
            Energy = MaxEnergy,
            Reload = 1,
            Shells = Shells,
            IdleTime = IdleTime,
            TimeWithoutDamage = TimeWithoutDamage,
        });
        if (Role.Presents)
            _gameHud.ResetAim();
        StopRoutines();
        _tankBody.Respawn();
        StartRoutine(Show());
        _verticalVelocity = 0;
        TimesHit = 0;
        EventRespawn?.Invoke();
        if (Role.Decides)
            _networkManager.ActivateRespawnShield(this);

        IEnumerator Show()
        {
            yield return Wait.PhysicsStep;
            yield return null;
            _boxCollider.Object.Layer = Layers.Tank;
            _tankBody.InstantSync();
            yield return null;
            _tankBody.Active(true);
            if (Role.Presents && !IsLocalPlayer)
                _gameHud.ShowEnergyBar(UserId);
        }
    }

    /// <summary>Makes a new tank one that was destroyed so many seconds ago, if that is less than it takes to come back.</summary>
    public void AwaitLife(float waited)
    {
        if (waited >= _respawnTime)
            return;
        (_energy, _gun.Shells) = (0, 0);
        HideOldWreck();
        KilledLocal(waited, 0);
    }

    /// <summary>Has the next step respawn the tank.</summary>
    public void InstantRespawnTime()
    {
        if (!DontRespawn)
            _currentRespawnTime = _respawnTime;
    }

    /// <summary>Whether the radio reaches that far, given what the other side adds or takes away.</summary>
    public bool HasSignalToReach(float distance, float interference) =>
        (_radioSignal * Effects.RadioSignalModifier.Current) + interference > distance;

    public bool HasSignalToReach(TankController other) => HasSignalToReach(
        Vector3.Distance(Object.Position, other.Object.Position),
        _radioSignal - (_radioSignal * other.Effects.RadioJammingModifier.Current));

    private void TellRespawn(SceneObject point)
    {
        History.Reset();
        var arguments = new NetworkWriter();
        arguments.WritePacked((uint)UserId);
        arguments.WritePacked((uint)_currentServerState.Tick);
        arguments.Write(point.Position);
        arguments.Write(point.Rotation);
        SendRemoteCall(RpcRespawn, arguments);
    }

    protected override bool OnRemoteCall(uint call, NetworkReader arguments)
    {
        if (call != RpcRespawn)
            return false;
        var (userId, tick) = ((short)arguments.ReadPacked(), (int)arguments.ReadPacked());
        var (position, rotation) = (arguments.ReadVector3(), arguments.ReadQuaternion());
        if (userId != UserId || DontRespawn)
            return true;
        Reset();
        Respawn(position, rotation);
        RespawnLocal(tick);
        return true;
    }

    /// <summary>A tank that the kill camera shows bursts when the shell is there.</summary>
    private void Die(bool isKillCam)
    {
        _energy = 0;
        _gun.Shells = 0;
        // A shot that was asked for and never taken must not wait for the next life.
        _userInput.Fire = false;
        _rigidbody.FrozenRotation = Axes.X | Axes.Z;
        if (!SkipKillFeedback && !isKillCam)
            Explode();
        KilledLocal(0, 0.8f);
        if (IsLocalPlayer)
            HapticFeedback.GenerateFeedback(HapticFeedback.FeedbackType.FAILURE);
        Died?.Invoke();
    }

    /// <summary>Nobody sees it who wasn't there when it was destroyed.</summary>
    private void HideOldWreck()
    {
        _gameHud.HideEnergyBar(UserId);
        StartRoutine(HideWreck(0));
    }

    private IEnumerator HideWreck(float seconds)
    {
        _boxCollider.Object.Layer = Layers.IgnoreTank;
        yield return Wait.Seconds(seconds);
        if (!SkipHideTankVisual)
            _tankBody.Active(false);
    }

    private void CountDownToRespawn()
    {
        if (!_waitingToRespawn)
            return;
        _currentRespawnTime += Clock.PhysicsDelta;
        if (_currentRespawnTime < _respawnTime)
            return;
        _waitingToRespawn = false;
        if (!Role.Decides)
            return;
        if (_networkManager.SelectSpawnPoint(Team, false) is not { } point)
        {
            Log.Error($"There is no place where player {UserProfile?.PublicId} could come back");
            return;
        }
        Reset();
        _gun.StopLoading();
        Respawn(point.Position, point.Rotation);
        _lastPosition = point.Position;
        if (_offlinePlay)
            RespawnLocal(_userInput.Tick);
        else
            TellRespawn(point);
    }
}
