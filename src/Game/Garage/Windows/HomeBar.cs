/*
 * Lays out the strip at the top of the home screens and takes ready-made texts for it. Build
 * creates two background sides, a tab with the title between them, the player's data at the left
 * and three amounts at the right. The Show methods only write to widgets that Build has assigned,
 * so they must come after it. Nothing is formatted or computed here.
 */
using Duskroll.Engine.Interface;
using Duskroll.Ui;

namespace Duskroll.Garage.Windows;

/// The strip along the top of the home screens: who plays, what they own, and where they are.
public sealed class HomeBar : Widget
{
    private Label _title = null!;
    /// <summary>
    /// Player and clan names have markup switched off, so tags within a name stay plain letters and
    /// can't restyle the label.
    /// </summary>
    private Label _player = null!;
    private Label _clan = null!;
    private Label _level = null!;
    /// <summary>
    /// Its pivot is the right end, placed at 590, where the gauge ends (400 + 190). A longer text
    /// therefore grows to the left, towards the level.
    /// </summary>
    private Label _experience = null!;
    private Gauge _progress = null!;
    private Label _fuel = null!;
    private Label _silver = null!;
    private Label _gold = null!;

    public Action? MenuClicked { get; set; }

    public void ShowPlayer(string name, string clan) => (_player.Text, _clan.Text) = (name, clan);

    /// <summary>
    /// The part goes to the gauge as it is, with no clamping here.
    /// </summary>
    public void ShowProgress(string level, string experience, float part) =>
        (_level.Text, _experience.Text, _progress.Value) = (level, experience, part);

    public void ShowPossessions(string fuel, string silver, string gold) => (_fuel.Text, _silver.Text, _gold.Text) = (fuel, silver, gold);

    public void ShowTitle(string title) => _title.Text = title;

    protected override void Build()
    {
        Anchor = Anchor.TopEdge;
        Size = new(0, 110);
        // Later children lie over earlier ones, so the sides and the tab picture come before the
        // title and the fields. The fields are placed from the right edge with gaps of 14: gold
        // ends at 28 + 174 = 202 and silver begins at 216, silver ends at 406 and fuel begins at
        // 420.
        Children =
        [
            MakeSide(0, 0.5f, new(0, 0, 340, 0)),
            MakeSide(0.5f, 1, new(340, 0, 0, 0)),
            new Image(Icons.Get("bar-tab")) { Anchor = Anchor.Top, Size = new(680, 110) },
            _title = new Label(Look.Title with { Spacing = 6 }) { Anchor = Anchor.Top, Position = new(0, -33) },
            new Button(Look.Icon) { Anchor = Anchor.TopLeft, Position = new(28, -14), Size = new(56, 56), Clicked = () => MenuClicked?.Invoke(), Children = [MakeIcon("menu")] },
            _player = new Label(Look.Strong with { Weight = 700 }) { Anchor = Anchor.TopLeft, Position = new(104, -15), HasMarkup = false },
            _clan = new Label(Look.Caption with { Capitals = false, Spacing = 0, Color = Look.Gold }) { Anchor = Anchor.TopLeft, Position = new(104, -50), HasMarkup = false },
            _progress = new Gauge { Anchor = Anchor.TopLeft, Position = new(400, -22), Size = new(190, 12) },
            _level = new Label(Look.Small with { Size = 17 }) { Anchor = Anchor.TopLeft, Position = new(400, -43) },
            _experience = new Label(Look.Small with { Size = 17, Color = Look.Ink }) { Anchor = Anchor.TopLeft, Pivot = new(1, 1), Position = new(590, -43) },
            MakeField("gold", -28, 174, out _gold),
            MakeField("silver", -216, 190, out _silver),
            MakeField("fuel", -420, 170, out _fuel),
        ];
    }

    /// <summary>
    /// Each side spans half the width less 340, half of the 680 wide tab, and is moved outwards by
    /// 170 so that it ends where the tab begins. At a width of 1920 the left side goes from 0 to
    /// 620 and the right one from 1300 to 1920. Changing the tab's width means changing these
    /// numbers too.
    /// </summary>
    private static Widget MakeSide(float from, float to, Edges margins) => new()
    {
        Anchor = new Anchor(new Vector2(from, 1), new Vector2(to, 1)),
        Pivot = new(0.5f, 1),
        Size = new(-340, 84),
        Position = new(from == 0 ? -170 : 170, 0),
        Children =
        [
            new Panel(new PanelStyle(Look.Raised.Fade(0.96f), new Color(0x1D262E).Fade(0.96f))) { Anchor = Anchor.Fill },
            new Panel(new PanelStyle(Look.Amber.Fade(0.7f))) { Anchor = Anchor.BottomEdge, Size = new(0, 2) },
        ],
    };

    /// <summary>
    /// The label is handed out while the panel is being made, so Build gets the panel for its list
    /// and the field for later updates from one call.
    /// </summary>
    private static Panel MakeField(string icon, float right, float width, out Label amount) => new(Look.Field)
    {
        Anchor = Anchor.TopRight,
        Position = new(right, -20),
        Size = new(width, 44),
        Children =
        [
            new Image(Icons.Get(icon)) { Anchor = Anchor.Left, Size = new(44, 44) },
            amount = new Label(Look.Value with { Size = 24 }) { Anchor = Anchor.Fill, Margins = new(40, 0, 12, 0), Align = Anchor.Centre },
        ],
    };

    /// <summary>
    /// The picture covers the whole button, so it lets the pointer through to it.
    /// </summary>
    private static Image MakeIcon(string name) => new(Icons.Get(name)) { Anchor = Anchor.Fill, StopsPointer = false };
}
