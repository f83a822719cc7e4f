/*
 * Builds the battle interface and fills the fields through which the other parts of the class
 * reach its widgets. Build first creates the components without a place of their own, then the
 * match panel from the clock, the corners, the news and the player's row, and last the canvases
 * around them. The order matters, because later steps read fields that earlier ones set, and the
 * fields marked null! hold nothing before Build has reached them. Links that run backwards, such
 * as from the card deck to the placement map, are set once both ends exist.
 */
using Duskroll.Battle.Entry;
using Duskroll.Battle.Sim;
using Duskroll.Battle.View.Hud.Scores;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Platform;
using Duskroll.Engine.Text;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Battle.View.Hud;

// Parts that change each frame have their own canvases, so that the others are repainted only when they change.
public sealed partial class GameHud
{
    /// <summary>
    /// Canvases with a lower order lie further back: -20 puts the energy bars and the sight behind
    /// the controls at -10, and both lie behind the main canvas, which sets no order.
    /// </summary>
    private const int EnergyOrder = -20;
    private const int InputOrder = -10;
    private const int MapOrder = 1;
    /// <summary>
    /// The scoreboard at 10 covers the map at 1, and the windows at 20 cover the scoreboard, so a
    /// result or a lost connection stays visible while the scores are open.
    /// </summary>
    private const int ScoresOrder = 10;
    private const int WindowsOrder = 20;

    /// <summary>
    /// Shared by both feeds, which shrink it by their scale: 36 becomes about 22 in the kill feed
    /// (0.62) and about 22 in the feed of joined players (0.6).
    /// </summary>
    private static readonly TextStyle _feedText = Look.Strong with { Size = 36 };

    /// <summary>
    /// These three are created with the HUD itself, so Build can hand them to widgets in whatever
    /// order it makes those.
    /// </summary>
    private readonly BattleAudio _battleAudio = new();
    private readonly InputController _input = new();
    private readonly EnergyBarLayer _energyBarCanvas = new();

    // Drawn behind the panels: energy bars and sight, then the controls.
    private Canvas _energyCanvas = null!;
    /// <summary>
    /// Has to exist before the fixed sight and the fire controls, which take it in their
    /// constructors. It also keeps the last ray hit for AimingAt.
    /// </summary>
    private SightAim _sightAim = null!;
    private FixedSight _sightAimFixed = null!;
    private ScopeView _scope = null!;
    private Canvas _inputCanvas = null!;
    private VirtualJoystick _joystick = null!;
    private FireControls _gun = null!;
    private Button _scopeButton = null!;

    private Canvas _canvas = null!;
    private HitFlash _hitEffect = null!;
    private HitDirection _hitDirection = null!;
    private Widget _hudPanel = null!;
    /// <summary>
    /// A component and not a widget: MakeInputCanvas adds it to Components, so it has no place
    /// among the children.
    /// </summary>
    private TouchDrag _turning = null!;
    private WaitingPanel _waitingOnPlayersPanel = null!;
    /// <summary>
    /// Empty until the last line of Build, when the widgets it lists exist.
    /// </summary>
    private Widget[] _disableOnEndGame = [];

    private MatchClock _clock = null!;
    /// <summary>
    /// Also decides whether the scoreboard key works: ReadScoresKey ignores the key unless this
    /// button is visible and interactable.
    /// </summary>
    private Button _gameTimeScoreButton = null!;
    private FlagsPanel _flagsPanel = null!;
    private PingDisplay _ping = null!;
    private MinimapController _minimap = null!;
    private TextFeed _killFeed = null!;
    private TextFeed _joinLeftFeed = null!;
    private AccoladesManager _accoladesManager = null!;
    private PowerUpPanel _powerUpPanel = null!;
    private LifeBar _lifeBar = null!;
    private SpectatorPanel _spectator = null!;
    private AmmoSelector _ammoSelector = null!;
    private GameplayBattleDeck _battleDeck = null!;
    /// <summary>
    /// Linked with the deck in both directions: it plays the placed card through the deck, and the
    /// deck knows it as its map.
    /// </summary>
    private PowerUpPlacement _powerUpPlacement = null!;

    private ScoresWindow _scoresWindow = null!;
    private MachResultScreen _timeoutScreen = null!;
    private BattleResultsWindow _battleRewardWindow = null!;
    private TournamentFeedBack _tournamentFeedBack = null!;
    private GameErrorPopup _errorPopup = null!;

    // Without a fixed place in the layout.
    private QuickChat _chat = null!;
    private IdleWatch _idle = null!;
    /// <summary>
    /// Remembers as Source what raised the question, which GiveUp passes to the analytics.
    /// </summary>
    private LeaveQuestion _giveUp = null!;
    private MatchReports _reports = null!;

    protected override void Build()
    {
        // Colored needs a lambda here, because a method with an optional second parameter doesn't
        // convert to a delegate that takes just the tank.
        _chat = new QuickChat { Audio = _battleAudio, NameOf = tank => Colored(tank), Chosen = SendMessage };
        _idle = new IdleWatch { GiveUp = GiveUp };
        _giveUp = new LeaveQuestion { Confirmed = GiveUp };
        _reports = new MatchReports { Context = GetMatchContext };
        // The cast names a common element type; without a target type, a collection expression of
        // differing components can't be enumerated.
        foreach (var behaviour in (ReadOnlySpan<Component>)[_battleAudio, _input, _chat, _idle, _giveUp, _reports, new EscapeHandler
        {
            EscapePressed = HandleEscapeButton,
        }])
            Components.Add(behaviour);
        // The parts are made from left to right, and this order is needed: MakeClock creates the
        // flags panel and the accolades that MakeNews places. The whole panel comes before the
        // canvases, since the power-up placement below needs the deck from MakeOwnRow.
        var matchPanel = new Widget { Anchor = Anchor.Fill, Children = [MakeClock(), .. MakeCorners(), .. MakeNews(), .. MakeOwnRow()] };
        // Evaluated from top to bottom: the energy canvas creates the sight that the fire controls
        // of the input canvas take.
        Children =
        [
            _energyCanvas = MakeEnergyCanvas(),
            _inputCanvas = MakeInputCanvas(),
            _canvas = new Canvas
            {
                TakesKeys = false, KeepsSides = true, Children =
                [
                    _hitEffect = new HitFlash(),
                    _hitDirection = new HitDirection(),
                    _hudPanel = new Widget { Anchor = Anchor.Fill, Children = [matchPanel] },
                    _waitingOnPlayersPanel = new WaitingPanel(),
                    _powerUpPlacement = new PowerUpPlacement { EnergyBars = EnergyBars, Placed = _battleDeck.Play },
                    new Canvas
                    {
                        Order = ScoresOrder, Anchor = Anchor.Fill, TakesKeys = false, KeepsSides = false,
                        Children = [_scoresWindow = MakeScoresWindow(), _chat.Phrases],
                    },
                    new Canvas
                    {
                        Order = WindowsOrder, Anchor = Anchor.Fill, KeepsSides = false, Children =
                        [
                            _timeoutScreen = new MachResultScreen { Continue = ShowRewardWindow },
                            _battleRewardWindow = new BattleResultsWindow
                            {
                                Continue = Exit, Again = FightAgain, GetVip = ExitToSubscriptionStore, OpenPiggyBank = ExitToPiggyBankPopUp,
                            },
                            _tournamentFeedBack = new TournamentFeedBack { Closed = ShowRewardWindow },
                            _errorPopup = new GameErrorPopup { Reconnect = ReconnectGame, Leave = LeaveGame },
                        ],
                    },
                ],
            },
        ];
        // Set afterwards because the placement already needed the deck's Play when it was created,
        // so one of the two links has to wait.
        _battleDeck.Map = _powerUpPlacement;
        // Functions instead of values, so that a call gives the area a panel covers at that
        // moment. The strip, the feeds and the flags panel can change after Build.
        _energyBarCanvas.Panels =
        [
            () => _clock.Strip, () => _clock.Countdown, () => _flagsPanel.VisibleBounds, () => _accoladesManager.Covered,
            () => _killFeed.Covered, () => _minimap.VisibleBounds, () => _joinLeftFeed.Covered,
        ];
        // The scoreboard is created before the results window, so it can receive it only now.
        _scoresWindow.ResultsWindow = _battleRewardWindow;
        // The main canvas itself isn't listed, because it also holds the scoreboard and the
        // windows that are needed after the battle.
        _disableOnEndGame = [matchPanel, _energyCanvas, _inputCanvas, _powerUpPlacement, _chat.Phrases];
    }

    /// <summary>
    /// Back to front: energy bars, scope, then the two sights. The scope stays inactive until Setup
    /// or ShowSightAim turns it on, and the fixed sight wraps the moving one created just before
    /// it.
    /// </summary>
    private Canvas MakeEnergyCanvas() => new()
    {
        Order = EnergyOrder, TakesKeys = false, KeepsSides = true, Children =
        [
            _energyBarCanvas,
            _scope = new ScopeView { Active = false },
            _sightAim = new SightAim { Interpolate = true, MinScale = 1 },
            _sightAimFixed = new FixedSight(_sightAim),
        ],
    };

    /// <summary>
    /// Call it after MakeEnergyCanvas, whose sight goes into the fire controls. Besides returning
    /// the canvas, it adds the turret drag to the components.
    /// </summary>
    private Canvas MakeInputCanvas()
    {
        // Created before the drag, which lists the joystick among the areas it ignores, so that
        // steering with it doesn't turn the turret too.
        _joystick = new VirtualJoystick { Anchor = Anchor.BottomLeft, Size = new(760, 640), StartsVisible = Device.IsPhone };
        // A swipe of 5 cm turns the turret by 60 to 80 degrees.
        Components.Add(_turning = new TouchDrag { DragFactor = 8, MouseShare = 0.3f, TapTolerance = 8, IgnoreRects = { _joystick } });
        return new Canvas
        {
            Order = InputOrder, TakesKeys = false, KeepsSides = true, Children =
            [
                _joystick,
                _gun = new FireControls(_input, _sightAim),
                _scopeButton = new Button(
                    new ButtonStyle(new PanelStyle(Look.Night.Fade(0.55f)) { Radius = 50, Border = 3, BorderColor = Look.Line }, Look.Ink))
                {
                    // The button goes straight to the input controller; the scope view changes
                    // when UpdateScope is called.
                    Anchor = Anchor.BottomRight, Position = new(-72, 320), Size = new(100), CanFocus = false, Clicked = _input.ScopePress,
                    Children =
                    [
                        new Image(Icons.Get("scope")) { Anchor = Anchor.Fill, Margins = new(20), StopsPointer = false },
                        new KeyCap(Texts.ZoomKeys),
                    ],
                },
            ],
        };
    }

    private ScoresWindow MakeScoresWindow()
    {
        var window = new ScoresWindow
        {
            ClosePressed = HideBattleStatus, RespawnPressed = TryInstantRespawn, SpectatePressed = SpectateGame,
        };
        // The ammo cards belong to the window, so their callback is set once the window has
        // created them.
        window.AmmoCards.TryPurchasePack = TryPurchasePack;
        return window;
    }

    private MatchClock MakeClock()
    {
        // Made here because the flags panel takes it, though MakeNews is what puts it on the
        // screen.
        _accoladesManager = AccoladesManager.ForBattle();
        _chat.Button.Position = new(-388, -4);
        _clock = new MatchClock
        {
            Anchor = Anchor.Top, Children =
            [
                _gameTimeScoreButton = new HudButton("scores", ScoresKey) { Position = new(-312, -4), Clicked = ToggleBattleStatus },
                _chat.Button,
                _flagsPanel = new FlagsPanel
                {
                    Position = new(0, -74), Active = false, KeepsSides = false, Accolades = _accoladesManager, Audio = _battleAudio,
                },
            ],
        };
        // The warning belongs to the idle watch but is shown under the clock's notes, so it
        // disappears with the match panel.
        _clock.Notes.Children = [_idle.Warning];
        return _clock;
    }

    private IEnumerable<Widget> MakeCorners() =>
    [
        new Canvas
        {
            // The map has its own canvas and fills 300 units below the top margin of 24, so it
            // ends at -324.
            Order = MapOrder, Anchor = Anchor.TopLeft, Position = new(24, -24), Size = new(300), TakesKeys = false,
            Children =
            [
                _minimap = new MinimapController { EnergyBars = EnergyBars, PowerUps = _minimapIcons, Audio = _battleAudio, Scale = 0.75f },
            ],
        },
        _ping = new PingDisplay { Anchor = Anchor.Top, Pivot = new(0, 1), Position = new(286, -18) },
        // Escape does nothing in the first battle.
        new HudButton("close", App.UserProfile is { TutorialDone: true } ? LeaveKey : null, margin: 0)
        {
            // A click asks even in the first battle, unlike the Escape key, since ShowGiveUp
            // doesn't check the tutorial.
            Anchor = Anchor.TopRight, Position = new(-24, -20), Clicked = ShowGiveUp,
        },
    ];

    private IEnumerable<Widget> MakeNews()
    {
        (_chat.Feed.Anchor, _chat.Feed.Position) = (Anchor.Left, new(24, -20));
        // The tip is a part of the flags panel but becomes a child of the match panel below, so it
        // needs its own position.
        _flagsPanel.Tip.Position = new(0, -170);
        // The feed of joined players starts at -350, which leaves 26 units below the map's lower
        // edge at -324.
        return
        [
            _killFeed = new TextFeed(4, () => new TextFeedLine(_feedText))
            {
                Anchor = Anchor.TopRight, Position = new(-24, -108), Scale = 0.62f, Align = Anchor.TopRight,
            },
            _joinLeftFeed = new TextFeed(3, () => new TextFeedLine(_feedText))
            {
                Anchor = Anchor.TopLeft, Position = new(24, -350), Scale = 0.6f,
            },
            _chat.Feed, _accoladesManager, _flagsPanel.Tip,
        ];
    }

    /// <summary>The player's equipment, along the bottom edge and above the fire button.</summary>
    private IEnumerable<Widget> MakeOwnRow() =>
    [
        _powerUpPanel = new PowerUpPanel
        {
            Anchor = Anchor.Bottom, Pivot = new(1, 0), Position = new(-312, 40), Size = new(276, TimedIcon.Side),
        },
        _lifeBar = new LifeBar { Anchor = Anchor.Bottom, Position = new(0, 40) },
        _spectator = new SpectatorPanel { Anchor = Anchor.Bottom, Position = new(0, 40) },
        _ammoSelector = new AmmoSelector { Anchor = Anchor.BottomRight, Position = new(-272, 50) },
        _battleDeck = new GameplayBattleDeck { Anchor = Anchor.TopRight, Position = new(-24, -330), Width = 258 },
    ];
}
