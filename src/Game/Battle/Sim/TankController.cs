using Duskroll.Battle.Net;
using Duskroll.Battle.Net.Messages;
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;
using Duskroll.Engine.Physics;

namespace Duskroll.Battle.Sim;

/// <summary>The simulation of one tank, wherever it runs: on the match authority, for its driver, for those who watch it and in
/// an offline match. It steps once a physics step; one step is one tick of inputs.</summary>
public sealed partial class TankController : NetworkComponent, Controllable, ILogicSync, ITouchListener
{
    /// <summary>The tag of a tank's collider.</summary>
    public const string ChassisTag = "GameplayTankChassis";

    /// <summary>Taken off the distance between the middles of two tanks.</summary>
    private const int TankDistance = 4;

    private readonly SceneObject _turretPivot;
    private readonly BoxCollider _boxCollider;
    private readonly RigidBody _rigidbody;
    private readonly Gun _gun;
    private SceneObject? _aim;
    private TankNetworkManager _networkManager = null!;
    private PhysicsWorld _physics = null!;
    private IGameHud _gameHud = NullGameHud.Instance;
    private ITankVisual _tankBody = ServerTankVisual.Instance;
    private TankData.Item? _tank;
    private bool _offlinePlay;
    private Vector3 _lastPosition;

    /// <summary>The turret pivot and the chassis are parts of the tank's object; the body makes the chassis one thing to physics.</summary>
    public TankController(SceneObject turretPivot, BoxCollider chassis, RigidBody body)
    {
        _turretPivot = turretPivot;
        _boxCollider = chassis;
        _rigidbody = body;
        _gun = new Gun(this);
        Effects.AttributesChanged += CacheAttributes;
        EventHitInterceptor += InterceptHitWithArmor;
    }

    public enum TankArea
    {
        None = 0,
        Front = 1,
        Back = 2,
        Side = 3,
    }

    /// <summary>The tank is ready on this run.</summary>
    public event Action<TankController>? EventInitialized;

    /// <summary>The player behind the tank.</summary>
    public BattleProfile? UserProfile { get; set; }

    /// <summary>The owned tank that is driven.</summary>
    public TankData.Item? Tank
    {
        get => _tank;
        set
        {
            _tank = value;
            BaseAttributes = value?.UpgradedAttributes ?? default;
            CacheAttributes();
        }
    }

    /// <summary>Part upgrades count in, customs, skills and power-ups don't.</summary>
    public TankData.Attributes BaseAttributes { get; private set; }

    /// <summary>What is in force now.</summary>
    public TankData.Attributes CurrentAttributes { get; private set; }

    public short UserId => UserProfile?.PlayerId ?? -1;

    /// <summary>A local player without a team counts as team A.</summary>
    public GameTeam Team => UserProfile?.Team is { } team and not GameTeam.None ? team : IsLocalPlayer ? GameTeam.A : GameTeam.None;

    /// <summary>Marks the local player's tank of an offline match.</summary>
    public bool OfflineLocalPlayer { get; set; }

    public bool OfflinePlay => _offlinePlay;

    public bool IsLocalPlayer => Role.IsOwner;

    public BattleRole Role => new(this, _offlinePlay, OfflineLocalPlayer);

    public ITankVisual TankVisual => _tankBody;

    /// <summary>The node of the visual, or the tank's own while it has none.</summary>
    public SceneObject TankBody => _tankBody.Body ?? Object;

    public SceneObject TankTransform => Object;

    public SceneObject TurretTransform => _turretPivot;

    /// <summary>The visual trails the local player's tank smoothly and sticks to every other.</summary>
    public float LerpFactor => IsLocalPlayer ? Clock.Delta * 6 : 1;

    public override int Channel => BattleMessages.StateChannel;

    /// <summary>Whole metres between two tanks' edges.</summary>
    public int DistanceTo(TankController other) =>
        Math.Max((int)MathF.Round(Vector3.Distance(Object.Position, other.Object.Position)) - TankDistance, 0);

    public void SetVisual(ITankVisual visual)
    {
        _tankBody = visual;
        visual.Init(this);
    }

    /// <summary>Hull and turret look where the tank's object looks.</summary>
    public void InitState() =>
        _rotation = _turretRotation = _turretTargetRotation = Object.Angles.Y;

    /// <summary>Gives the tank an input that controllers can write.</summary>
    public void InitClientVars() => _hasInput = true;

    public void Ready() => EventInitialized?.Invoke(this);

    /// <summary>Puts the equipped decal and pattern on the visual.</summary>
    public void UpdateStats()
    {
        if (UserProfile == null)
        {
            Log.Info("A tank without a player keeps its paint");
            return;
        }
        _tankBody.ApplyDecal(UserProfile.EquippedDecal);
        _tankBody.ApplyPattern(UserProfile.EquippedPattern);
    }

    public void ApplyCustoms()
    {
        if (_initialized || _offlinePlay)
            UpdateStats();
    }

    protected override void OnCreated()
    {
        _networkManager = App.NetworkManager;
        _physics = Host.Get<PhysicsWorld>();
        var size = _boxCollider.Size;
        _collisionRadius = MathF.Sqrt((size.X * size.X) + 4 + (size.Z * size.Z) + 4);
        _offlinePlay = _networkManager.OfflineMode;
        var rules = _networkManager.GameRules;
        _respawnTime = rules?.RespawnTime ?? 10;
        _radioSignal = rules?.RadioSignal ?? 1000;
        DontRespawn |= rules is { CanRespawn: false };
        if (!_offlinePlay)
            InitTank();
    }

    protected override void OnStart()
    {
        if (!_offlinePlay)
            return;
        InitState();
        InitTank();
        CreateEnergyBar();
        _gameHud.ShowEnergyBar(UserId);
        if (OfflineLocalPlayer)
        {
            OnOwnerStart();
            return;
        }
        InitClientVars();
        OnClientStart();
    }

    protected override void OnClientStart()
    {
        _gameHud.SetEnergyBarOffset(UserId, new Vector3(0, EnergyBarOffset, 0));
        // The player's own tank is not ready before it can be driven.
        if (!IsOwner)
            Ready();
    }

    protected override void OnPhysicsStep()
    {
        var role = Role;
        _gun.Rest();
        if (role.Decides)
            _idle.Force(_idle.Value + Clock.PhysicsDelta);
        if (role.IsServer)
            StepAsAuthority();
        else if (role.Predicts)
            StepPredicted();
        else if (role.Follows)
            FollowReceivedState();
        else if (role.IsOffline)
            StepOffline();
    }

    protected override void OnFrame()
    {
        if (IsLocalPlayer)
            PresentToLocalPlayer();
        if (Role.IsClient)
            HideWhatIsCloaked();
    }

    protected override void OnDestroyed()
    {
        _gameHud.RemoveEnergyBar(UserId);
        _tankBody.Destroy();
    }

    private void InitTank()
    {
        _lastPosition = Object.Position;
        _gameHud = Host.Scenes.Find<IGameHud>() ?? NullGameHud.Instance;
        _aim = new SceneObject("aim");
        Object.AddChild(_aim);
        AddPowerUps();
    }

    private void StepOffline()
    {
        if (_hasInput)
        {
            _userInput.Tick++;
            ApplyInput(_userInput);
        }
        if (!DontRespawn)
            CountDownToRespawn();
        var shells = Shells;
        ServerUpdate();
        _gameHud.UpdateEnergyBar(UserId, _energy);
        if (IsLocalPlayer)
            _gameHud.UpdateReload(ReloadPercent, shells, Shells, MaxShells, CanFire);
    }

    /// <summary>What only the side that decides keeps: distance, time without damage, reloading.</summary>
    private void ServerUpdate()
    {
        if (IsAlive)
        {
            var way = Vector3.Distance(Object.Position, _lastPosition);
            _lastPosition = Object.Position;
            if (UserProfile != null)
                UserProfile.Stats.DistanceDriven += way;
            if (IsLocalPlayer)
                NoteDriving(way);
        }
        TimeWithoutDamage += Clock.PhysicsDelta;
        _gun.Load();
    }

    private void CreateEnergyBar()
    {
        if (UserProfile == null)
            return;
        _gameHud.CreateEnergyBar(
            UserId, UserProfile.Nickname, UserProfile.ClanName, UserProfile.CountryFlag, UserProfile.EquippedTechSkill, Object, MaxEnergy);
        _gameHud.SetTeam(UserId, Team);
    }
}
