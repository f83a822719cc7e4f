/*
 * Builds the widget tree of the battle overlay and keeps in fields the pieces that the class later
 * fills, shows and hides. Build calls the Make methods, which return a branch of the tree and
 * assign fields on the way, so a field stays null until its branch has been made, and OnCreated
 * relies on Build having run. Buttons and windows are tied here to the handlers that chat,
 * spectate, leave the battle or go on to the rewards. Animation clips are made here too, but
 * played from elsewhere in the class.
 */
using Duskroll.Battle.Entry;
using Duskroll.Battle.Sim;
using Duskroll.Battle.View.Hud.Scores;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;
using Duskroll.Players;
using Duskroll.Ui;
using Duskroll.Ui.Behaviours;

namespace Duskroll.Battle.View.Hud;

// What moves in every frame has canvases of its own, so that the rest is painted only when it changes.
public sealed partial class GameHud
{
    /// <summary>
    /// The orders rise from the energy bars over input, map and scores to the windows. Keep that
    /// sequence when a canvas is added; the gaps leave room for one in between.
    /// </summary>
    private const int EnergyOrder = -20;
    private const int InputOrder = -10;
    private const int MapOrder = 1;
    private const int ScoresOrder = 10;
    private const int WindowsOrder = 20;

    private static readonly TextStyle _scoreNumbers = Look.Heading with { Size = 46, Weight = 900 };
    private static readonly TextStyle _feedText = Look.Strong with { Size = 36 };
    /// <summary>
    /// Shared by the square buttons at the clock, in the corner and on the spectator panel, so a
    /// change here shows in all three places.
    /// </summary>
    private static readonly ButtonStyle _battleIcon = new(Look.BattlePlate with { Cut = Look.CutSmall }, Look.Ink);

    private BattleAudio _battleAudio = null!;
    private Canvas _canvas = null!;
    private Widget _hudPanel = null!;
    private Widget _waitingOnPlayersPanel = null!;
    /// <summary>
    /// Filled at the end of Build and switched off by ShowTimeOut. It starts empty, so looping over
    /// it earlier does nothing.
    /// </summary>
    private Widget[] _disableOnEndGame = [];

    private Widget _gameTimePanel = null!;
    private Button _gameTimeScoreButton = null!;
    private Button _gameTimeChatButton = null!;
    /// <summary>
    /// Dark cover with the same position and size as the chat button. It doesn't stop the pointer,
    /// so it dims the button without taking its clicks.
    /// </summary>
    private Image _blockChatButton = null!;
    private Label _gameTime = null!;
    private Widget _gameTimeAlertLabel = null!;
    private NumberLabel _gameTimeAlert = null!;
    private Widget _clockNotes = null!;
    private Widget _idleWarning = null!;
    private AnimationPlayer _gameTimeAnimator = null!;
    private AnimationClip _gameTimeAnimation = null!;
    private Widget _teamScorePanel = null!;
    private NumberLabel _teamAScore = null!;
    private NumberLabel _teamBScore = null!;
    private Widget _teamAliveText = null!;
    private Widget _alivePanel = null!;
    private NumberLabel _aliveText = null!;
    private NumberLabel _pingText = null!;
    private Image _networkStatus = null!;

    private MinimapController _minimap = null!;

    private Widget _flagsPanel = null!;
    private Image _localTeamFlag = null!;
    /// <summary>
    /// The enemy flag while it is carried. It shares its place, x 60, with _enemyTeamFlag, as
    /// _enemyTeamLocalFlag shares x -60 with _localTeamFlag, so one of each pair has to be hidden
    /// while the other shows.
    /// </summary>
    private Image _localTeamEnemyFlag = null!;
    private Image _enemyTeamFlag = null!;
    private Image _enemyTeamLocalFlag = null!;
    private Widget _recoverFlagTip = null!;

    private TextFeed _killFeed = null!;
    private TextFeed _joinLeftFeed = null!;
    private TextFeed _chatFeed = null!;
    private AccoladesManager _accoladesManager = null!;
    private PowerUpPanel _powerUpPanel = null!;

    private KillerPlate _killerPlate = null!;

    private Widget _lifeBar = null!;
    private Gauge _localPlayerEnergyBar = null!;
    /// <summary>
    /// The red gauge behind the green one; it shows wherever the green one has become shorter.
    /// </summary>
    private Gauge _localPlayerEnergyBarEffect = null!;
    private Label _localPlayerName = null!;
    private NumberLabel _localPlayerMaxEnergy = null!;
    private NumberCounter _localEnergyCounter = null!;
    private int _shownEnergy;
    private Label _playerDamageText = null!;
    private AnimationPlayer _playerDamageAnimator = null!;
    private AnimationClip _playerDamageAnimation = null!;
    private AnimationClip _playerHealthPickUpAnimation = null!;

    private ScoresWindow _scoresWindow = null!;
    private ChatPanelWindow _chatPanelWindow = null!;
    private MachResultScreen _timeoutScreen = null!;
    private BattleResultsWindow _battleRewardWindow = null!;
    private TournamentFeedBack _tournamentFeedBack = null!;
    private GameErrorPopup _errorPopup = null!;

    protected override void Build()
    {
        // Has to come before the corners are made: the minimap is handed the value of this field
        // in its initializer and would otherwise get null.
        Components.Add(_battleAudio = new BattleAudio());
        // Lies inside _hudPanel so that two switches don't disturb each other. UpdateGameTime
        // turns _hudPanel on and off with the waiting time, while ShowTimeOut turns off this inner
        // panel. The closing UpdateGameTime(0) activates _hudPanel again, and the match panel
        // still stays hidden.
        var matchPanel = new Widget { Anchor = Anchor.Fill, Children = [MakeClock(), .. MakeCorners(), .. MakeNews(), MakeLifeBar(), MakeSpectatorPanel(), _killerPlate = new KillerPlate { Anchor = Anchor.Bottom, Position = new(0, 130) }, _ammoSelector = MakeAmmoSelector(), MakeBattleDeck()] };
        Components.Add(new EscapeHandler { EscapePressed = HandleEscapeButton });
        // The windows lead on to one another after the battle. Continue on the result screen calls
        // ShowRewardWindow, which puts the tournament feedback in between if a cup battle is
        // noted; closing that calls ShowRewardWindow a second time, and now the rewards open. The
        // windows' canvas is the only one made here that doesn't turn TakesKeys off.
        Children =
        [
            MakeEnergyCanvas(),
            MakeInputCanvas(),
            _canvas = new Canvas
            {
                TakesKeys = false,
                Children =
                [
                    _hitEffect = new HitFlash(),
                    _hitDirection = MakeHitDirection(),
                    _hudPanel = new Widget { Anchor = Anchor.Fill, Children = [matchPanel] },
                    _waitingOnPlayersPanel = MakeWaitingPanel(),
                    _powerUpPlacement = new PowerUpPlacement { EnergyBars = _energyBars, Placed = ActivateCardPowerUpWithPosition },
                    new Canvas { Order = ScoresOrder, Anchor = Anchor.Fill, TakesKeys = false, Children = [_scoresWindow = MakeScoresWindow(), _chatPanelWindow = new ChatPanelWindow { SendMessage = SendMessage }] },
                    new Canvas
                    {
                        Order = WindowsOrder, Anchor = Anchor.Fill, Children =
                        [
                            _timeoutScreen = new MachResultScreen { Continue = ShowRewardWindow },
                            _battleRewardWindow = new BattleResultsWindow { Continue = Exit, Again = FightAgain, GetVip = ExitToSubscriptionStore, OpenPiggyBank = ExitToPiggyBankPopUp },
                            _tournamentFeedBack = new TournamentFeedBack { Closed = ShowRewardWindow },
                            _errorPopup = new GameErrorPopup { Reconnect = ReconnectGame, Leave = LeaveGame },
                        ],
                    },
                ],
            },
        ];
        // Can't be set where the scores window is made, because the results window comes later in
        // the tree.
        _scoresWindow.ResultsWindow = _battleRewardWindow;
        // Read only after the tree stands: the two canvas fields get their values while Children
        // is being put together.
        _disableOnEndGame = [matchPanel, _energyCanvas, _inputCanvas];
    }

    private ScoresWindow MakeScoresWindow()
    {
        var window = new ScoresWindow { ClosePressed = HideBattleStatus, RespawnPressed = TryInstantRespawn, SpectatePressed = SpectateGame };
        // AmmoCards belongs to the window, so it can only be reached once the window has been
        // constructed.
        window.AmmoCards.TryPurchasePack = TryPurchasePack;
        return window;
    }

    private Widget MakeClock()
    {
        // The clip is made before the label it zooms. That works because the lambda reads the
        // field when it runs, not now. The number starts at 1.35 of its size and has settled after
        // 0.25, well before the next second is counted.
        _gameTimeAnimation = new("Pulse") { { Curve.Smooth((0, 1.35f), (0.25f, 1)), zoom => _gameTimeAlert.Placement.Zoom = zoom } };
        // Offsets are measured from the middle of the plate. It is 520 wide and so ends at -260 on
        // the left, and the two buttons follow outside it at -312 and -388. They are 76 apart and
        // 64 wide, which leaves 12 between them. Whoever widens the plate has to move the buttons,
        // the chat cover and the ping text too.
        return new Widget
        {
            Anchor = Anchor.Top, Size = new(520, 76),
            Children =
            [
                _gameTimePanel = new Image(Icons.Get("score-plate"))
                {
                    Anchor = Anchor.Fill, StopsPointer = false, Children =
                    [
                        _gameTime = new Label(_scoreNumbers with { Weight = 800 }) { Position = new(0, 2) },
                        _teamScorePanel = new Widget
                        {
                            Children =
                            [
                                _teamAScore = new NumberLabel(_scoreNumbers with { Color = Look.Ally }) { Position = new(-170, 2) },
                                _teamBScore = new NumberLabel(_scoreNumbers with { Color = Look.Enemy }) { Position = new(170, 2) },
                            ],
                        },
                    ],
                },
                _gameTimeScoreButton = BattleButton("scores", new(-312, -4), ScoresKey, ToggleBattleStatus),
                _gameTimeChatButton = BattleButton("chat", new(-388, -4), ChatKey, ChatButtonPressed),
                _blockChatButton = new Image { Position = new(-388, -4), Size = new(64), Color = Look.Night.Fade(0.6f), Fill = ImageFill.ToTop, StopsPointer = false, Active = false },
                _clockNotes = new VerticalLayout
                {
                    Anchor = Anchor.Bottom, Pivot = new(0.5f, 1), Position = new(0, -6), Align = Anchor.Top, Stretch = false, Children =
                    [
                        _idleWarning = new Panel(Look.BattlePlate with { Cut = Look.CutSmall })
                        {
                            StopsPointer = false, Active = false, Components = { new HorizontalLayout { Padding = new(24, 12) } },
                            Children = [new Label(Texts.IdleMessage, Look.Strong with { Size = 24, Color = Look.AmberLight }) { Wraps = false }],
                        },
                        _gameTimeAlertLabel = new HorizontalLayout
                        {
                            Active = false, Components = { (_gameTimeAnimator = new AnimationPlayer()) },
                            Children = [_gameTimeAlert = new NumberLabel(_scoreNumbers with { Size = 76, Color = Look.Bad, Outline = 3, OutlineColor = Look.Night })],
                        },
                    ],
                },
                _teamAliveText = new Label(Texts.TanksLeft, Look.Caption with { Outline = 2, OutlineColor = Look.Night }) { Position = new(0, -54), Active = false },
                _alivePanel = new Panel(Look.BattlePlate with { Cut = Look.CutSmall })
                {
                    // The alive count, the flags and the tanks-left text overlap below the clock.
                    // SetGameRules shows at most one of them, since each belongs to a different
                    // mode. Texts.Alive is the format into which the number is put.
                    Position = new(0, -70), Size = new(300, 48), StopsPointer = false, Active = false, Children = [_aliveText = new NumberLabel(Look.Strong, Texts.Alive)],
                },
                _flagsPanel = MakeFlags(),
            ],
        };
    }

    /// The own flag to the left, the other one to the right, each at home or with who carries it.
    private Widget MakeFlags() => new()
    {
        Position = new(0, -74), Active = false, Children =
        [
            _localTeamFlag = Flag("flag", -60, Look.Ally), _enemyTeamLocalFlag = Flag("flag-carried", -60, Look.Ally),
            _enemyTeamFlag = Flag("flag", 60, Look.Enemy), _localTeamEnemyFlag = Flag("flag-carried", 60, Look.Enemy),
        ],
    };

    private static Image Flag(string icon, float x, Color color) => new(Icons.Get(icon)) { Position = new(x, 0), Size = new(48), Color = color, StopsPointer = false };

    /// <summary>
    /// Places here follow from the neighbours: the ping begins at 286 from the middle, 26 beyond
    /// the right end of the clock plate. Whether the close button carries its key cap is decided
    /// once, while the tree is built. HandleEscapeButton tests the same condition, so cap and key
    /// agree, and a missing profile counts as an unfinished tutorial. The button itself works
    /// either way.
    /// </summary>
    private IEnumerable<Widget> MakeCorners() =>
    [
        new Canvas
        {
            // The map is given the HUD's own bars and icons, the same objects that EnergyBars and
            // MinimapIcons expose.
            Order = MapOrder, Anchor = Anchor.TopLeft, Position = new(24, -24), Size = new(300), TakesKeys = false,
            Children = [_minimap = new MinimapController { EnergyBars = _energyBars, PowerUps = _minimapIcons, Audio = _battleAudio, Scale = 0.75f }],
        },
        new HorizontalLayout
        {
            Anchor = Anchor.Top, Pivot = new(0, 1), Position = new(286, -18), Spacing = 8, Stretch = false, Children =
            [
                _networkStatus = new Image(Icons.Get("network")) { Size = new(26), StopsPointer = false, Active = false },
                _pingText = new NumberLabel(Look.Strong with { Size = 21, Outline = 2, OutlineColor = Look.Night.Fade(0.6f) }, $"{{0}} {Texts.Milliseconds}"),
            ],
        },
        new Button(_battleIcon)
        {
            Anchor = Anchor.TopRight, Position = new(-24, -20), Size = new(64), CanFocus = false, Clicked = ShowGiveUp,
            // In the first battle the key does nothing.
            Children = [new Image(Icons.Get("close")) { Anchor = Anchor.Fill, StopsPointer = false }, .. App.UserProfile is { TutorialDone: true } ? [new KeyCap(LeaveKey)] : Array.Empty<Widget>()],
        },
    ];

    /// <summary>
    /// The feeds scale down a larger font: 36 at 0.62 comes to about 22, the chat's 34 to about 21.
    /// Positions keep clear of the neighbours. The close button ends at -84 and the kill feed
    /// starts at -108; the map ends at -324 and the feed of those who join or leave starts at -350.
    /// The power-up panel hangs by its right edge at -312, 12 beside the life bar, which is 600
    /// wide and reaches to -300.
    /// </summary>
    private IEnumerable<Widget> MakeNews() =>
    [
        _killFeed = new TextFeed(4, () => new TextFeedLine(_feedText)) { Anchor = Anchor.TopRight, Position = new(-24, -108), Scale = 0.62f, Align = Anchor.TopRight },
        _joinLeftFeed = new TextFeed(3, () => new TextFeedLine(_feedText)) { Anchor = Anchor.TopLeft, Position = new(24, -350), Scale = 0.6f },
        _chatFeed = new TextFeed(4, () => new TextFeedLine(_feedText with { Size = 34 })) { Anchor = Anchor.Left, Position = new(24, -20), Scale = 0.62f },
        _accoladesManager = MakeAccolades(),
        _powerUpPanel = new PowerUpPanel { Anchor = Anchor.Bottom, Pivot = new(1, 0), Position = new(-312, 40), Size = new(276, TimedIcon.Side) },
        _recoverFlagTip = new Label(Texts.RecoverFirst, Look.Strong with { Outline = 2, OutlineColor = Look.Night }) { Position = new(0, -170), Active = false },
    ];

    /// <summary>
    /// Static and without any state of the HUD, so the same set can be made where there is no
    /// battle overlay. The position given here holds only until SetGameRules moves the manager to
    /// fit the mode.
    /// </summary>
    public static AccoladesManager MakeAccolades()
    {
        var manager = new AccoladesManager { Anchor = Anchor.Top, Position = new(0, -188) };
        Add(KillAccolades.DoubleKill, Texts.DoubleKill, Look.Amber, "kills");
        Add(KillAccolades.TripleKill, Texts.TripleKill, Look.Amber, "kills");
        Add(KillAccolades.QuadKill, Texts.QuadKill, Look.Amber, "kills");
        Add(KillAccolades.MultiKill, Texts.MultiKill, Look.Amber, "kills");
        Add(KillAccolades.Revenge, Texts.Revenge, Look.Enemy, "revenge");
        Add(KillAccolades.OneShot, Texts.OneShot, Look.Amber, "kills");
        Add(KillAccolades.FirstKill, Texts.FirstKill, Look.Amber, "kills");
        Add(KillAccolades.Assist, Texts.Assist, Look.Ally, null);
        // The score and the three pickups below share one text and are told apart by colour and
        // icon. They also go sooner, after 1.2 instead of 1.8.
        Add(KillAccolades.Score, Texts.Score, Look.Gold, null, 1.2f);
        Add(KillAccolades.HealthPickUp, Texts.Repaired, Look.Good, null);
        Add(KillAccolades.FireRatePowerUp, Texts.FireRate, Look.Amber, null);
        Add(KillAccolades.DamagePowerUp, Texts.Damage, Look.Amber, null);
        Add(KillAccolades.DiamondPickUp, Texts.Score, Look.Gold, "gold", 1.2f);
        Add(KillAccolades.CoinPickUp, Texts.Score, Look.Ink, "silver", 1.2f);
        Add(KillAccolades.GasPickUp, Texts.Score, Look.Good, "fuel", 1.2f);
        // Has neither a text nor an icon of its own here. It stays for 4 instead of 1.8 and is
        // written smaller, at 32 instead of 42.
        Add(KillAccolades.BattleObjective, null, Look.Ink, null, 4, 32);
        Add(KillAccolades.FlagStolen, Texts.FlagStolen, Look.Ink, "flag");
        Add(KillAccolades.FlagDropped, Texts.FlagDropped, Look.Ink, "flag");
        Add(KillAccolades.FlagRecovered, Texts.FlagRecovered, Look.Ink, "flag");
        Add(KillAccolades.FlagCaptured, Texts.FlagCaptured, Look.Ink, "flag");
        return manager;

        // Without an icon name nothing is looked up and null is passed on. The defaults suit the
        // ordinary kinds, so only the exceptions above name a time or a size.
        void Add(KillAccolades kind, LocalizationKey? text, Color color, string? icon, float time = 1.8f, float size = 42) =>
            manager.Add(kind, new KillAccolade(icon == null ? null : Icons.Get(icon), text, color, size) { ShowTime = time });
    }

    private Panel MakeLifeBar()
    {
        // Only the counter added below needs this label, so it has no field; other code changes
        // the shown energy through _localEnergyCounter.
        Label energy;
        // Both gauges have the same size and place. The green one comes later in the list and has
        // a clear groove, otherwise it would cover the red one behind it. Both begin full. The
        // player's name is shown without markup, so that signs in it appear as they were typed.
        var bar = new Panel(Look.BattlePlate with { Cut = 14 })
        {
            Anchor = Anchor.Bottom, Position = new(0, 40), Size = new(600, 56), StopsPointer = false,
            Children =
            [
                _localPlayerEnergyBarEffect = new Gauge { Size = new(576, 32), Color = Look.Bad, Value = 1 },
                _localPlayerEnergyBar = new Gauge { Size = new(576, 32), Color = Look.Good, Groove = new PanelStyle(Color.Clear), Value = 1 },
                new HorizontalLayout
                {
                    Spacing = 8, Children =
                    [
                        energy = new Label(Look.Value with { Size = 24, Weight = 800, Color = Color.White }),
                        _localPlayerMaxEnergy = new NumberLabel(Look.Value with { Size = 24, Weight = 800, Color = Color.White }, "/ {0:N0}"),
                    ],
                },
                _localPlayerName = new Label(Look.Strong with { Size = 21, Outline = 2, OutlineColor = Look.Night.Fade(0.7f) }) { Anchor = Anchor.TopLeft, Pivot = new(0, 0), Position = new(8, 4), HasMarkup = false },
                _playerDamageText = new Label(_scoreNumbers with { Size = 38, Outline = 3, OutlineColor = Look.Night }) { Anchor = Anchor.Right, Pivot = new(0, 0.5f), Position = new(16, 0), Alpha = 0 },
            ],
        };
        bar.Components.Add(_localEnergyCounter = new NumberCounter(energy));
        bar.Components.Add(_playerDamageAnimator = new AnimationPlayer());
        // A hit makes the number shrink from 1.6 to 1 and shakes the bar sideways for 0.22. The
        // text stays opaque until 0.9 and is gone at 1.3; at 1.1 its alpha is 0.5. The shake
        // writes the whole position, so the 40 here has to match the bar's own height above the
        // edge. It also reads _lifeBar, which is set only at the end of this method.
        _playerDamageAnimation = new("Damage")
        {
            { Curve.Smooth((0, 1.6f), (0.14f, 1)), zoom => _playerDamageText.Placement.Zoom = zoom },
            { Curve.Smooth((0, 0), (0.05f, 9), (0.1f, -7), (0.16f, 4), (0.22f, 0)), x => _lifeBar.Position = new(x, 40) },
            { Curve.Linear((0, 1), (0.9f, 1), (1.3f, 0)), alpha => _playerDamageText.Alpha = alpha },
        };
        // A repair fades the same text in the same way, but neither zooms it nor shakes the bar.
        _playerHealthPickUpAnimation = new("Repair") { { Curve.Linear((0, 1), (0.9f, 1), (1.3f, 0)), alpha => _playerDamageText.Alpha = alpha } };
        _lifeBar = bar;
        return bar;
    }

    private static AmmoSelector MakeAmmoSelector() => new() { Anchor = Anchor.BottomRight, Position = new(-310, 50) };

    /// <summary>
    /// The margins of 12 leave 40 of the 64 for the icon, while the close button in the corner
    /// fills its whole face.
    /// </summary>
    private static Button BattleButton(string icon, Vector2 position, string key, Action clicked) => new(_battleIcon)
    {
        Position = position, Size = new(64), CanFocus = false, Clicked = clicked,
        Children = [new Image(Icons.Get(icon)) { Anchor = Anchor.Fill, Margins = new(12), StopsPointer = false }, new KeyCap(key)],
    };
}
