/*
 * Builds the widgets of the scores window and switches them between two layouts: a large centred
 * sheet and a respawn panel along the bottom edge. MakeSheet creates the scoreboard and the
 * currency display once, then places them in the sheet. Arrange later moves these same two widgets
 * to the other layout and back, so their content and references survive the switch. The fields are
 * filled while the tree is being built, so nothing may use them before MakeSheet has run.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;
using Duskroll.Ui;

namespace Duskroll.Battle.View.Hud.Scores;

public sealed partial class ScoresWindow
{
    private const float SheetWidth = 1240;
    /// <summary>
    /// Shared by the respawn and the spectate button, which take the same place at the bottom of
    /// their column.
    /// </summary>
    private const float ActionHeight = 150;

    /// <summary>Height of the respawn panel, and its distance from the bottom edge.</summary>
    private const float StripHeight = 372;
    /// <summary>
    /// CoveredHeight counts it twice, once for the gap below the panel and once as an equal gap
    /// above: 372 + 2 * 24 = 420.
    /// </summary>
    private const float StripEdge = 24;

    /// <summary>
    /// The respawn panel copies this style and replaces only both fill colours and the cut, so a
    /// change to the border, top line or shadow shows in both layouts.
    /// </summary>
    private static readonly PanelStyle _ground = new(Look.Raised.Fade(0.93f), Look.Night.Fade(0.93f))
    {
        Cut = Look.CutLarge, Border = 2, BorderColor = Look.Line, TopLine = 5, TopLineColor = Look.Amber, Shadow = 40, ShadowDrop = 10,
    };

    private static readonly TextStyle _teamNumbers = Look.Heading with { Size = 44, Weight = 900 };

    /// <summary>
    /// Inactive on the respawn and spectate screens, so that a press beside the panel can't close
    /// them.
    /// </summary>
    private Button _closebgButton = null!;
    private Panel _allScoresPanel = null!;
    private Panel _betweenLives = null!;
    /// <summary>
    /// The board and purse places are empty holders with fixed bounds. Arrange puts the shared
    /// widget into one of each pair, and the widget fills it through its own anchor.
    /// </summary>
    private Widget _boardPlace = null!;
    private Widget _smallBoardPlace = null!;
    private Widget _purse = null!;
    private Widget _pursePlace = null!;
    private Widget _smallPursePlace = null!;
    private Widget _shells = null!;
    private Widget _teamScorePanel = null!;
    private Label _battleStatusBlueTeamNumbers = null!;
    private Label _battleStatusRedTeamNumbers = null!;
    private NumberLabel _rankImage = null!;
    /// <summary>
    /// More than a visual: IsBetweenLives is read from the active state of this widget and the
    /// spectate one. At most one of the two is active, and whoever switches them must also call
    /// Arrange, or the layout no longer matches.
    /// </summary>
    private Widget _respawnVisualObject = null!;
    private Widget _spectateVisualObject = null!;
    private Label _priceNote = null!;
    private NumberLabel _playerHardCurrency = null!;
    private Widget _noticePanel = null!;
    private NumberLabel _playerLootSoftCurrency = null!;
    private NumberLabel _playerLootHardCurrency = null!;
    private NumberLabel _playerLootScore = null!;
    private NumberLabel _playerLootGas = null!;
    private QuickMessageFeedback _noticeMessage = null!;
    private ScoreWindowBottomPanelController _scoreWindowBottomPanelController = null!;

    /// <summary>Called when the player presses beside the scoreboard to close it.</summary>
    public Action? ClosePressed { get; set; }

    /// <summary>Called when the player requests an instant respawn.</summary>
    public Action? RespawnPressed { get; set; }

    /// <summary>Called when an eliminated player wants to watch the rest of the battle.</summary>
    public Action? SpectatePressed { get; set; }

    public RespawnButton Respawn { get; private set; } = null!;

    /// <summary>Shows who destroyed the player last.</summary>
    public KillerPlate Killer { get; private set; } = null!;

    public ScoreScreenAmmoSelector AmmoCards { get; private set; } = null!;

    /// <summary>Seconds until the respawn.</summary>
    public NumberLabel RespawnCountDown { get; private set; } = null!;

    /// <summary>
    /// The tree starts as the full window: board and purse are in the large places, and the respawn
    /// panel is inactive.
    /// </summary>
    protected override Widget MakeSheet()
    {
        // Board and purse must exist before the tree below, whose child lists take their current
        // values.
        Board = new ScoreTable { Anchor = Anchor.Fill };
        _purse = new Widget
        {
            Anchor = Anchor.Fill, Children =
            [
                MakeLoot(),
                new HorizontalLayout
                {
                    Anchor = Anchor.Right, Spacing = 10, Align = Anchor.Right, Stretch = false,
                    Children = [new Label(Texts.OwnGold, Look.Caption), Gap(), Icon("gold"), _playerHardCurrency = Number(Color.White)],
                },
            ],
        };
        return new Widget
        {
            Anchor = Anchor.Fill, Children =
            [
                _closebgButton = new Button(new ButtonStyle(new(Color.Clear), Look.Ink))
                {
                    // The lambda reads ClosePressed at each press, so a handler can be set after
                    // the sheet was built, and without one a press does nothing. The button spans
                    // the whole sheet, not just the area beside the panel.
                    Anchor = Anchor.Fill, CanFocus = false, Shines = false, Clicked = () => ClosePressed?.Invoke(),
                },
                _allScoresPanel = new Panel(_ground)
                {
                    Size = new(SheetWidth, 700), Position = new(0, -10), Children =
                    [
                        MakeHeading(),
                        _boardPlace = new Widget
                        {
                            Anchor = Anchor.TopEdge, Margins = new(32, 100, 32, 0), Height = 470, Children = [Board],
                        },
                        _pursePlace = new Widget
                        {
                            Anchor = Anchor.BottomEdge, Margins = new(36, 0, 36, 30), Height = 60, Children = [_purse],
                        },
                    ],
                },
                _betweenLives = MakeBetweenLives(),
            ],
        };
    }

    /// <summary>
    /// The rank label gets a number counted from 1, so 3 is shown as "#3". The team score in the
    /// middle is active only in team matches.
    /// </summary>
    private Widget MakeHeading() => new()
    {
        Anchor = Anchor.TopEdge, Height = 96,
        Children =
        [
            new Label(Texts.Scores, Look.Title) { Anchor = Anchor.Left, Position = new(36, -4) },
            _rankImage = new NumberLabel(Look.Heading with { Color = Look.Amber }, "#{0}")
            {
                Anchor = Anchor.Right, Position = new(-40, -4),
            },
            _teamScorePanel = new Widget
            {
                Position = new(0, -4), Children =
                [
                    _battleStatusBlueTeamNumbers = new Label("0", _teamNumbers with { Color = Look.Ally })
                    {
                        // Pivoted on its right edge, so a longer number grows to the left, away
                        // from the colon. The enemies' number mirrors this, which keeps the colon
                        // in place when 9 becomes 10.
                        Pivot = new(1, 0.5f), Position = new(-28, 0),
                    },
                    new Label(":", _teamNumbers with { Color = Look.Muted }),
                    _battleStatusRedTeamNumbers = new Label("0", _teamNumbers with { Color = Look.Enemy })
                    {
                        Pivot = new(0, 0.5f), Position = new(28, 0),
                    },
                ],
            },
        ],
    };

    /// <summary>
    /// The four values stay at 0 until SetLootValues is called. They belong to the purse and so
    /// move with it between the layouts.
    /// </summary>
    private HorizontalLayout MakeLoot() => new()
    {
        Anchor = Anchor.Left, Spacing = 10, Align = Anchor.Left, Stretch = false, Children =
        [
            new Label(Texts.Loot, Look.Caption), Gap(),
            Icon("silver"), _playerLootSoftCurrency = Number(Look.Ink), Gap(),
            Icon("gold"), _playerLootHardCurrency = Number(Look.Gold), Gap(),
            Icon("missions"), _playerLootScore = Number(Look.Ink), Gap(),
            Icon("fuel"), _playerLootGas = Number(Look.Ink),
        ],
    };

    /// <summary>Respawn panel at the bottom: killer, ammunition, small scoreboard and respawn button.</summary>
    private Panel MakeBetweenLives()
    {
        // Created before the panel because two parts need the same instance: the shells widget
        // displays it, and the controller counts its cards and forwards purchases to it.
        AmmoCards = new ScoreScreenAmmoSelector { Anchor = Anchor.BottomLeft };
        // The row in the panel is 372 - 26 - 68 = 278 high, so the 240 for the cards leave 38 for
        // the caption above. Only the controller activates this widget.
        _shells = new Widget
        {
            Width = 474, Active = false, Children =
            [
                new Label(Texts.Shells, Look.Caption) { Anchor = Anchor.TopLeft, Wraps = false },
                new Widget { Anchor = Anchor.BottomEdge, Height = 240, Children = [AmmoCards] },
            ],
        };
        // The respawn and spectate views fill the same column and are shown in turn. The notice is
        // their sibling, not a child, so hiding either view doesn't hide it.
        var way = new Widget
        {
            Width = 400, Children =
            [
                _respawnVisualObject = MakeWayBack(),
                _spectateVisualObject = new Widget
                {
                    Anchor = Anchor.Fill, Active = false, Children =
                    [
                        new Label(Texts.OutOfBattle, Look.Strong) { Anchor = Anchor.TopEdge, Height = 90 },
                        new Button(Look.Main)
                        {
                            Anchor = Anchor.BottomEdge, Height = ActionHeight, Clicked = () => SpectatePressed?.Invoke(),
                            Children = [new Label(Texts.Watch, Look.Action with { Color = Look.OnAmber, Size = 26 })],
                        },
                    ],
                },
                _noticePanel = new Widget { Anchor = Anchor.Top, Position = new(0, 60) },
            ],
        };
        return new Panel(_ground with { Top = Look.Raised, Bottom = Look.Night, Cut = 16 })
        {
            // Inactive until Arrange shows it. The controller is built here from the shells widget
            // and cards made above, so those must come first.
            Anchor = Anchor.BottomEdge, Height = StripHeight, Margins = new(StripEdge, 0, StripEdge, StripEdge), Active = false,
            Components =
            {
                (_scoreWindowBottomPanelController = new(_shells, AmmoCards)),
                (_noticeMessage = new QuickMessageFeedback { TextPrefab = MakeNotice }),
            },
            Children =
            [
                new HorizontalLayout
                {
                    // The bottom margin of 68 keeps the row clear of the purse, which takes 14 +
                    // 40 = 54 from the edge. The killer plate takes the width that the three fixed
                    // columns leave.
                    Anchor = Anchor.Fill, Margins = new(32, 26, 32, 68), Spacing = 36,
                    Children = [Killer = new KillerPlate { Grow = 1 }, _shells, _smallBoardPlace = new Widget { Width = 360 }, way],
                },
                _smallPursePlace = new Widget { Anchor = Anchor.BottomEdge, Margins = new(32, 0, 32, 14), Height = 40 },
            ],
        };

        static Label MakeNotice() => new(Look.Strong with { Color = Look.Bad, Outline = 2, OutlineColor = Look.Night }) { Wraps = false };
    }

    private Widget MakeWayBack() => new()
    {
        Anchor = Anchor.Fill, Active = false, Children =
        [
            new HorizontalLayout
            {
                Anchor = Anchor.Top, Height = 72, Spacing = 16, Align = Anchor.Centre, Stretch = false, Children =
                [
                    new Label(Texts.BackIn, Look.Strong),
                    RespawnCountDown = new NumberLabel(Look.Heading with { Size = 64, Weight = 900, Color = Look.Amber }),
                ],
            },
            _priceNote = new Label(Texts.RespawnCosts, Look.Small with { Color = Look.Ink })
            {
                // The note ends at 74 + 50 = 124, and in a column 278 high the button starts at
                // 278 - 150 = 128. Only 4 units are free, so a higher button or a lower panel
                // would make them overlap.
                Anchor = Anchor.TopEdge, Margins = new(0, 74, 0, 0), Height = 50, Align = Anchor.Centre,
            },
            Respawn = new RespawnButton
            {
                Anchor = Anchor.BottomEdge, Height = ActionHeight, RespawnPressed = () => RespawnPressed?.Invoke(),
            },
        ],
    };

    /// <summary>Moves scoreboard and currency display between the full window and the respawn panel.</summary>
    private void Arrange(bool isBetweenLives)
    {
        (_allScoresPanel.Active, _betweenLives.Active) = (!isBetweenLives, isBetweenLives);
        (isBetweenLives ? _smallBoardPlace : _boardPlace).Object.AddChild(Board.Object);
        (isBetweenLives ? _smallPursePlace : _pursePlace).Object.AddChild(_purse.Object);
        // The size must follow the place: the small one is 360 wide, the large one 1240 - 2 * 32 =
        // 1176. This also reduces the heading, spacing and divider.
        Board.IsSmall = isBetweenLives;
    }

    private static Image Icon(string name) => new(Icons.Get(name)) { Size = new(34), StopsPointer = false };

    /// <summary>
    /// Shows whole numbers with group separators, such as 12,500 in an English culture.
    /// </summary>
    private static NumberLabel Number(Color color) => new(Look.Strong with { Color = color }, "{0:N0}") { Number = 0 };

    /// <summary>
    /// With the layout's spacing of 10 on both sides, it separates groups by 10 + 12 + 10 = 32,
    /// while an icon is only 10 from its number.
    /// </summary>
    private static Widget Gap() => new() { Size = new(12, 1) };
}
