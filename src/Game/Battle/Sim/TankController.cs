using Duskroll.Battle.Net;
using Duskroll.Battle.Net.Messages;
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;
using Duskroll.Engine.Physics;

namespace Duskroll.Battle.Sim;

/// <summary>Simulation of a tank in every role: on the authority, on its player's client, on other clients and offline. Each physics step
/// is one tick of inputs.</summary>
public sealed partial class TankController : NetworkComponent, Controllable, ILogicSync, ITouchListener
{
    /// <summary>Tag of a tank's collider.</summary>
    public const string ChassisTag = "GameplayTankChassis";

    /// <summary>Subtracted from the distance between two tanks' centres, in metres.</summary>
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

    /// <summary>Turret pivot and chassis belong to the tank's object.</summary>
    public TankController(SceneObject turretPivot, BoxCollider chassis, RigidBody body)
    {
        _turretPivot = turretPivot;
        _boxCollider = chassis;
        _rigidbody = body;
        _gun = new Gun(this);
        _reckoning = new DeadReckoning(this, chassis);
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

    /// <summary>Raised when the tank is ready on this process.</summary>
    public event Action<TankController>? EventInitialized;

    /// <summary>The player or bot that drives the tank.</summary>
    public BattleProfile? UserProfile { get; set; }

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

    /// <summary>Attributes with part upgrades, but without customs, skills and power-ups.</summary>
    public TankData.Attributes BaseAttributes { get; private set; }

    /// <summary>Attributes with all changes that are active now.</summary>
    public TankData.Attributes CurrentAttributes { get; private set; }

    public short UserId => UserProfile?.PlayerId ?? -1;

    /// <summary>A local player without a team counts as team A.</summary>
    public GameTeam Team => UserProfile?.Team is { } team and not GameTeam.None ? team : IsLocalPlayer ? GameTeam.A : GameTeam.None;

    /// <summary>True for the local player's tank in an offline match.</summary>
    public bool OfflineLocalPlayer { get; set; }

    public bool OfflinePlay => _offlinePlay;

    public bool IsLocalPlayer => Role.IsOwner;

    public BattleRole Role => new(this, _offlinePlay, OfflineLocalPlayer);

    public ITankVisual TankVisual => _tankBody;

    /// <summary>The model's object, or the tank's own without a model.</summary>
    public SceneObject TankBody => _tankBody.Body ?? Object;

    public SceneObject TankTransform => Object;

    public SceneObject TurretTransform => _turretPivot;

    /// <summary>The model follows the local player's tank smoothly, and others exactly.</summary>
    public float LerpFactor => IsLocalPlayer ? Clock.Delta * 6 : 1;

    public override int Channel => BattleMessages.StateChannel;

    /// <summary>Distance between two tanks' edges in whole metres.</summary>
    public int DistanceTo(TankController other) =>
        Math.Max((int)MathF.Round(Vector3.Distance(Object.Position, other.Object.Position)) - TankDistance, 0);

    public void SetVisual(ITankVisual visual)
    {
        _tankBody = visual;
        visual.Init(this);
    }

    /// <summary>Aligns hull and turret with the tank's object.</summary>
    public void InitState() =>
        _rotation = _turretRotation = _turretTargetRotation = Object.Angles.Y;

    public void Ready() => EventInitialized?.Invoke(this);

    /// <summary>Applies the equipped decal and pattern to the model.</summary>
    public void UpdateStats()
    {
        if (UserProfile == null)
        {
            Log.Info("Tank without a profile: decal and pattern not applied");
            return;
        }
        _tankBody.ApplyDecal(UserProfile.EquippedDecal);
        _tankBody.ApplyPattern(UserProfile.EquippedPattern);
    }

    public void ApplyCustoms()
    {
        if (UserProfile != null)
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
        OnClientStart();
    }

    protected override void OnClientStart()
    {
        _gameHud.SetEnergyBarOffset(UserId, new Vector3(0, EnergyBarOffset, 0));
        // The player's own tank becomes ready once it can be driven.
        if (!IsOwner)
            Ready();
    }

    protected override void OnPhysicsStep()
    {
        var role = Role;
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
        // Each pull of the trigger belongs to one tick: a slow frame has many.
        _userInput.Fire = false;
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
        // After the match the models stay where they are, behind its result, until the scene is left.
        if (_networkManager.Result == null)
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
        _userInput.Tick++;
        ApplyInput(_userInput);
        if (!DontRespawn)
            CountDownToRespawn();
        var shells = Shells;
        ServerUpdate();
        _gameHud.UpdateEnergyBar(UserId, _energy);
        if (IsLocalPlayer)
            _gameHud.UpdateReload(ReloadPercent, shells, Shells, MaxShells, CanFire);
    }

    /// <summary>Statistics, idle time and reloading. Only on the authority.</summary>
    private void ServerUpdate()
    {
        if (IsAlive)
        {
            var way = Vector3.Distance(Object.Position, _lastPosition);
            _lastPosition = Object.Position;
            if (UserProfile != null)
                UserProfile.Stats.DistanceDriven += way;
            if (IsLocalPlayer)
                RecordDriving(way);
        }
        TimeWithoutDamage += Clock.PhysicsDelta;
        _gun.UpdateReload();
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
