using Duskroll.Battle.Net;
using Duskroll.Battle.Net.Messages;
using Duskroll.Engine.Physics;
using Duskroll.Social.Chat;
using static Duskroll.Social.Chat.InGameChatController;

namespace Duskroll.Battle.Sim.Bots;

/// <summary>AI of a bot on the match authority: roams the map, fights and plays cards. It controls its tank through the same inputs as a
/// player's client.</summary>
public partial class AIController : Controller, ITouchListener
{
    /// <summary>Seconds for which further contacts belong to the same collision: in a crowd, there are many a second.</summary>
    private const float CollisionTime = 1;

    private DifficultyLevel _difficulty = DifficultyLevel.Medium;
    private GameplayParams _gameplayParams;
    private UserInput _input;
    private int _tick;
    private double _lastCollision = double.NegativeInfinity;

    public TankNetworkManager NetworkManager { get; private set; } = null!;

    public TankController MyTankController { get; private set; } = null!;

    /// <summary>Replies to chat messages.</summary>
    public BotChatHandler BotChatHandler { get; set; } = NullBotChatHandler.Instance;

    public DifficultyLevel Difficulty
    {
        get => _difficulty;
        set
        {
            if (value == _difficulty)
                return;
            _gameplayParams = GetParamsForDifficulty(value);
            _difficulty = value;
        }
    }

    /// <summary>Ignored before the bot has started.</summary>
    public override void OnChatMessageReceived(InGameChatMessage message, Action<InGameChatMessage> postMessage)
    {
        if (MyTankController.Exists())
            BotChatHandler.OnChatMessageReceived(this, MyTankController.UserId, message, postMessage);
    }

    /// <summary>Chooses another destination after a collision.</summary>
    public void ContactBegan(Collider own, Collider other)
    {
        if (!MyTankController.Exists() || Clock.Time - _lastCollision < CollisionTime)
            return;
        _lastCollision = Clock.Time;
        if (!TryPass(other))
            MoveToRandomTarget();
    }

    protected override void OnStart()
    {
        SetInitialState();
        MoveToRandomTarget();
    }

    protected void SetInitialState()
    {
        _input = new UserInput();
        Speed = 1;
        NetworkManager = App.NetworkManager;
        _elapsedTarget = NetworkManager.OfflineMode ? 0 : RoamingTime - TimeToJoin;
        MyTankController = Get<TankController>() ?? throw new InvalidOperationException($"{this} drives no tank");
        MyTankController.EventShotReceived += OnReceiveShot;
        // The former path began where the tank was destroyed.
        MyTankController.EventRespawn += MoveToRandomTarget;
        _gameplayParams = GetParamsForDifficulty(_difficulty);
        _secondPowerUpDelay = _gameplayParams.DelayToUseSecondPowerUp;
    }

    protected override void OnFrame()
    {
        if (NetworkManager.GameRules == null)
            return;
        Roam();
        FireState = false;
        Target = FindBestTarget(allDirections: IsScouted);
        if (Target != null)
            ReactToTarget(Target);
        else if (IsScouted && FindNearestEnemy() is { } enemy)
            TurretRotation = Steering.YawOf(enemy.Object.Position - MyTankController.Object.Position);
        else if (Clock.Time >= _aimUntil)
            TurretRotation = MyTankController.Object.Angles.Y;
        UserPowerUps();
        ApplyInputs();
    }

    /// <summary>Writes the bot's decisions into the input of the next steps.</summary>
    protected virtual void ApplyInputs()
    {
        _input.Direction = Direction * (Speed + MyTankController.MaxSpeed);
        _input.TurretAngle = TurretRotation;
        _input.Fire = FireState;
        _input.AmmoId = _gunner.Chosen?.UniqueId ?? UniqueId.Empty;
    }

    protected override void OnPhysicsStep()
    {
        _input.Tick = _tick++;
        var input = _input;
        input.Fire = ApplyFireDelay(input.Fire);
        if (MyTankController.Effects.IsFrozen)
            input.Direction = Vector2.Zero;
        MyTankController.RegisterNetworkInput(input);
    }
}
