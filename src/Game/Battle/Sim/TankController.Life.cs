using System.Collections;
using Duskroll.Battle.Net.Messages;
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;
using Duskroll.Engine.Physics;

namespace Duskroll.Battle.Sim;

// Energy, death and respawn, and the radio's range.
public sealed partial class TankController
{
    private const int MaxCombos = 10;
    private const uint RpcRespawn = 0x9BC2062C;

    private int _energy;
    private int _comboMultiplier;
    private float _respawnTime = 10;
    private float _currentRespawnTime;
    private bool _waitingToRespawn;
    private int _lastRespawnTick;
    private float _radioSignal = 1000;

    /// <summary>Raised when this tank destroyed another.</summary>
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

    [Unused]
    public bool LowEnergy => EnergyRatio < TankData.Attributes.LowEnergyRatio;

    public bool IsAlive => _energy > 0;

    public bool IsDead => !IsAlive;

    /// <summary>Seconds since the death; 0 while alive.</summary>
    public float SecondsDead => IsDead ? _currentRespawnTime : 0;

    /// <summary>Player id of the last killer; -1 without one, or after a revenge.</summary>
    public short WhoKilledMe { get; set; } = -1;

    /// <summary>Kills since the last death.</summary>
    public int ComboMultiplier
    {
        get => _comboMultiplier;
        set
        {
            _comboMultiplier = Math.Clamp(value, 0, MaxCombos);
            if (UserProfile?.Stats is { } stats)
                stats.MaxComboMultiplier = Math.Max(stats.MaxComboMultiplier, _comboMultiplier);
        }
    }

    /// <summary>The tank that gets the assist for this one's last death, or null.</summary>
    public TankController? Assisted { get; private set; }

    /// <summary>True in modes without respawn.</summary>
    public bool DontRespawn { get; set; }

    /// <summary>True while the local player watches the others after the final death.</summary>
    public bool Spectating { get; private set; }

    /// <summary>Suppresses the explosion.</summary>
    public bool SkipKillFeedback { get; set; }

    /// <summary>Keeps the tank visible after its death.</summary>
    public bool SkipHideTankVisual { get; set; }

    public float IdleTime => _idle.Value;

    /// <summary>Called on the authority when this tank was destroyed. Offline the visible death follows with the kill event, which is
    /// missing when the killer has left.</summary>
    public void ServerRegisterUserKilled(TankController? who)
    {
        _energy = 0;
        _gun.Shells = 0;
        _gun.StopLoading();
        if (!who.Exists())
            DieWithoutKiller();
        else if (!_offlinePlay)
            ClientKilled(who, false);
    }

    /// <summary>Death without a killer: he, or this tank's player, has left the match.</summary>
    public void DieWithoutKiller()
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

    /// <summary>Gives the assist to the tank that did the most damage, if that was at least half of this one's energy and it isn't the
    /// killer.</summary>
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

    /// <summary>The tank that did the most damage since the last respawn and is still in the match, or null.</summary>
    public TankController? FindTopAttacker() => _damagesReceived.Where(taken => taken.Value > 0 && taken.Key.Exists() && taken.Key != this)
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

    /// <summary>Called when this tank destroyed the target.</summary>
    public void Killed(TankController target) => EventKilled?.Invoke(target);

    public void Explode()
    {
        _tankBody.Explode();
        Exploded?.Invoke();
        StartRoutine(HideWreck(2));
    }

    /// <summary>Restores energy and shells for a new life, without moving the tank.</summary>
    public void Reset()
    {
        _energy = MaxEnergy;
        _gun.Refill();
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
            if (IsDead)
                yield break;
            if (IsLocalPlayer)
            {
                // Not earlier: the camera follows the model, which was still where the tank had been destroyed.
                _camera?.LookAhead();
                _gameHud.ShowSightAim();
                _gameHud.ResetAim();
            }
            else if (Role.Presents)
            {
                _gameHud.ShowEnergyBar(UserId);
            }
        }
    }

    /// <summary>Lets a new tank wait for its respawn, for a player who rejoins after a death; ignored when the respawn time has
    /// passed.</summary>
    public void WaitForRespawn(float waited)
    {
        if (waited >= _respawnTime)
            return;
        (_energy, _gun.Shells) = (0, 0);
        HideOldWreck();
        KilledLocal(waited, 0);
    }

    /// <summary>Respawns the tank in the next physics step.</summary>
    public void InstantRespawnTime()
    {
        if (!DontRespawn)
            _currentRespawnTime = _respawnTime;
    }

    /// <summary>True when the radio reaches a distance in metres; <paramref name="interference"/> is added to the range.</summary>
    public bool HasSignalToReach(float distance, float interference) =>
        (_radioSignal * Effects.RadioSignalModifier.Current) + interference > distance;

    public bool HasSignalToReach(TankController other) => HasSignalToReach(
        Vector3.Distance(Object.Position, other.Object.Position),
        _radioSignal - (_radioSignal * other.Effects.RadioJammingModifier.Current));

    private void BroadcastRespawn(SceneObject point)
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

    /// <summary>Kills the tank. With the kill cam, the tank explodes only when the camera has reached it.</summary>
    private void Die(bool isKillCam)
    {
        _energy = 0;
        _gun.Shells = 0;
        _rigidbody.FrozenRotation = Axes.X | Axes.Z;
        if (!SkipKillFeedback && !isKillCam)
            Explode();
        KilledLocal(0, 0.8f);
        if (IsLocalPlayer)
            HapticFeedback.GenerateFeedback(HapticFeedback.FeedbackType.FAILURE);
        Died?.Invoke();
    }

    /// <summary>Hides the wreck at once, for clients that join after the explosion.</summary>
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
            Log.Error($"No spawn point to respawn player {UserProfile?.PublicId}");
            return;
        }
        Reset();
        _gun.StopLoading();
        Respawn(point.Position, point.Rotation);
        _lastPosition = point.Position;
        if (_offlinePlay)
            RespawnLocal(_userInput.Tick);
        else
            BroadcastRespawn(point);
    }
}
