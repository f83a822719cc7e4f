/*
 * Builds the widgets of the score window: a full-size button behind a panel with heading,
 * scoreboard and bottom strip. MakeSheet puts the parts together and fills the fields while it
 * does so, so they are null until it has run. Presses go out through ClosePressed, RespawnPressed
 * and SpectatePressed. What the strip shows between two lives is switched by the
 * ScoreWindowBottomPanelController that MakeBottom creates.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;
using Duskroll.Ui;

namespace Duskroll.Battle.View.Hud.Scores;

public sealed partial class ScoresWindow
{
    private const float SheetWidth = 1240;

    private static readonly PanelStyle _ground = new(Look.Raised.Fade(0.93f), Look.Night.Fade(0.93f))
    {
        Cut = Look.CutLarge, Border = 2, BorderColor = Look.Line, TopLine = 5, TopLineColor = Look.Amber, Shadow = 40, ShadowDrop = 10,
    };

    private static readonly TextStyle _teamNumbers = Look.Heading with { Size = 44, Weight = 900 };

    private Button _closebgButton = null!;
    private Widget _teamScorePanel = null!;
    private Label _battleStatusBlueTeamNumbers = null!;
    private Label _battleStatusRedTeamNumbers = null!;
    private NumberLabel _rankImage = null!;
    private Widget _respawnVisualObject = null!;
    private Widget _spectateVisualObject = null!;
    private Button _respawnButton = null!;
    private Widget _respawnFree = null!;
    private Widget _respawnPaid = null!;
    private NumberLabel _respawnCost = null!;
    private NumberLabel _playerHardCurrency = null!;
    private Widget _noticePanel = null!;
    private NumberLabel _playerLootSoftCurrency = null!;
    private NumberLabel _playerLootHardCurrency = null!;
    private NumberLabel _playerLootScore = null!;
    private NumberLabel _playerLootGas = null!;
    private QuickMessageFeedback _noticeMessage = null!;
    private ScoreWindowBottomPanelController _scoreWindowBottomPanelController = null!;

    /// A press beside the board, while that closes it.
    public Action? ClosePressed { get; set; }

    /// The player wants to be back at once.
    public Action? RespawnPressed { get; set; }

    /// The player is out, and wants to see how it ends.
    public Action? SpectatePressed { get; set; }

    /// <summary>
    /// The same object is handed to the bottom panel controller, which sets it up and decides
    /// whether it is active during a respawn.
    /// </summary>
    public ScoreScreenAmmoSelector AmmoCards { get; private set; } = null!;

    /// Seconds until the tank is back.
    public NumberLabel RespawnCountDown { get; private set; } = null!;

    /// <summary>
    /// The closing button comes first, so that the panel lies over it and only the area beside the
    /// panel is left to press. Its lambda reads ClosePressed at the time of the press, so the
    /// action may be set later; while it is null, a press does nothing. In the panel's height of
    /// 800 the board takes 100 to 570 from the top, and the bottom strip starts at 800 - 16 - 190 =
    /// 594.
    /// </summary>
    protected override Widget MakeSheet() => new()
    {
        Anchor = Anchor.Fill,
        Children =
        [
            _closebgButton = new Button(new ButtonStyle(new(Color.Clear), Look.Ink)) { Anchor = Anchor.Fill, CanFocus = false, Shines = false, Clicked = () => ClosePressed?.Invoke() },
            new Panel(_ground)
            {
                Size = new(SheetWidth, 800), Position = new(0, -10),
                Children =
                [
                    MakeHeading(),
                    Board = new ScoreTable { Anchor = Anchor.TopEdge, Margins = new(32, 100, 32, 0), Height = 470 },
                    MakeBottom(),
                ],
            },
        ],
    };

    /// <summary>
    /// The two team numbers are pivoted on their inner edges, 28 to either side of the colon, so
    /// more digits grow outwards and the colon stays in the middle. They sit in one widget with the
    /// colon, so the whole score can be switched off at once.
    /// </summary>
    private Widget MakeHeading() => new()
    {
        Anchor = Anchor.TopEdge, Height = 96,
        Children =
        [
            new Label(Texts.Scores, Look.Title) { Anchor = Anchor.Left, Position = new(36, -4) },
            _rankImage = new NumberLabel(Look.Heading with { Color = Look.Amber }, "#{0}") { Anchor = Anchor.Right, Position = new(-40, -4) },
            _teamScorePanel = new Widget
            {
                Position = new(0, -4), Children =
                [
                    _battleStatusBlueTeamNumbers = new Label("0", _teamNumbers with { Color = Look.Ally }) { Pivot = new(1, 0.5f), Position = new(-28, 0) },
                    new Label(":", _teamNumbers with { Color = Look.Muted }),
                    _battleStatusRedTeamNumbers = new Label("0", _teamNumbers with { Color = Look.Enemy }) { Pivot = new(0, 0.5f), Position = new(28, 0) },
                ],
            },
        ],
    };

    /// <summary>
    /// Anchors here are fractions of the strip, counted from its lower left corner. Loot and gold
    /// take the upper part, from 0.56 to 0.94; countdown and ammo lie below, and the button on the
    /// right spans nearly the full height.
    /// </summary>
    private Widget MakeBottom()
    {
        var loot = new HorizontalLayout
        {
            Anchor = new(new Vector2(0, 0.56f), new Vector2(0.5f, 0.94f)), Spacing = 10, Align = Anchor.Left, Stretch = false, Children =
            [
                new Label(Texts.Loot, Look.Caption), Gap(),
                Icon("silver"), _playerLootSoftCurrency = Number(Look.Ink), Gap(),
                Icon("gold"), _playerLootHardCurrency = Number(Look.Gold), Gap(),
                Icon("missions"), _playerLootScore = Number(Look.Ink), Gap(),
                Icon("fuel"), _playerLootGas = Number(Look.Ink),
            ],
        };
        // Aligned right, while the loot is aligned left: their areas overlap between 0.4 and 0.5,
        // and the contents start from opposite ends.
        var gold = new HorizontalLayout
        {
            Anchor = new(new Vector2(0.4f, 0.56f), new Vector2(0.65f, 0.94f)), Spacing = 10, Align = Anchor.Right, Stretch = false,
            Children = [new Label(Texts.OwnGold, Look.Caption), Gap(), Icon("gold"), _playerHardCurrency = Number(Color.White)],
        };
        // The word for a free respawn and the price share one place, so one has to be inactive
        // while the other is shown.
        _respawnButton = new Button(Look.Main)
        {
            Anchor = new(new Vector2(0.68f, 0.1f), new Vector2(1, 0.9f)), Clicked = () => RespawnPressed?.Invoke(), Children =
            [
                new Label(Texts.RespawnNow, Look.Action with { Color = Look.OnAmber, Size = 26 }) { Position = new(0, 20) },
                _respawnFree = new Label(Texts.Free, Look.Strong with { Color = Look.OnAmber }) { Position = new(0, -22) },
                _respawnPaid = new HorizontalLayout
                {
                    Position = new(0, -22), Spacing = 8, Stretch = false, Align = Anchor.Centre, Children = [Icon("gold"), _respawnCost = Number(Look.OnAmber)],
                },
            ],
        };
        // Holds the countdown and the respawn button, so both come and go together. It fills the
        // strip, which keeps the button's anchor in fractions of the strip even when the
        // controller moves it to the middle, from 0.34 to 0.66.
        _respawnVisualObject = new Widget
        {
            Anchor = Anchor.Fill, Active = false, Children =
            [
                new HorizontalLayout
                {
                    Anchor = Anchor.BottomLeft, Size = new(320, 74), Spacing = 16, Align = Anchor.Left, Stretch = false, Children =
                    [
                        new Label(Texts.BackIn, Look.Strong), RespawnCountDown = new NumberLabel(Look.Heading with { Size = 58, Weight = 900, Color = Look.Amber }),
                    ],
                },
                _respawnButton,
            ],
        };
        AmmoCards = new ScoreScreenAmmoSelector { Anchor = new(new Vector2(0.25f, 0), new Vector2(0.66f, 0.54f)), Active = false };
        // The controller copies the anchors of loot, gold and button as it is constructed, and
        // goes back to these copies for a respawn. They must therefore be final before this line.
        // Outside a respawn it centres loot and gold in height, from 0.06 to 0.94, and switches
        // off the widgets in the array.
        _scoreWindowBottomPanelController = new(loot, gold, _respawnButton, AmmoCards, [_respawnVisualObject]);
        // The view for a player who is out starts inactive. Its button has the anchor that the
        // respawn button is built with, so the two views would cover each other if both were
        // active.
        return new Widget
        {
            Anchor = Anchor.BottomEdge, Height = 190, Margins = new(36, 0, 36, 16), Components = { _scoreWindowBottomPanelController, (_noticeMessage = new QuickMessageFeedback()) },
            Children =
            [
                loot, gold, AmmoCards, _respawnVisualObject,
                _noticePanel = new Widget { Anchor = Anchor.Top },
                _spectateVisualObject = new Widget
                {
                    Anchor = Anchor.Fill, Active = false, Children =
                    [
                        new Label(Texts.OutOfBattle, Look.Strong) { Anchor = Anchor.BottomLeft, Position = new(0, 24), Wraps = false },
                        new Button(Look.Main)
                        {
                            Anchor = new(new Vector2(0.68f, 0.1f), new Vector2(1, 0.9f)), Clicked = () => SpectatePressed?.Invoke(),
                            Children = [new Label(Texts.Watch, Look.Action with { Color = Look.OnAmber, Size = 26 })],
                        },
                    ],
                },
            ],
        };
    }

    /// <summary>
    /// Lets the pointer through, so the gold icon does not take a press away from the respawn
    /// button around it.
    /// </summary>
    private static Image Icon(string name) => new(Icons.Get(name)) { Size = new(34), StopsPointer = false };

    /// <summary>
    /// Starts at 0, so there is a figure before the first real one is set; N0 groups thousands and
    /// drops decimals.
    /// </summary>
    private static NumberLabel Number(Color color) => new(Look.Strong with { Color = color }, "{0:N0}") { Number = 0 };

    /// <summary>
    /// Sets groups apart in a row: with a spacing of 10 on both sides it makes 32 between a number
    /// and the next icon, against 10 between an icon and its own number.
    /// </summary>
    private static Widget Gap() => new() { Size = new(12, 1) };
}
