/*
 * Builds the loading screen's widgets and switches them between two pictures. Build keeps the
 * widgets that change in fields, and ShowBattle writes to them directly, so Build has to run
 * first. Arrange follows _goingToBattle, which ShowBattle sets and OnDisabled clears; both call
 * Arrange again after the change. Only the row with the tip isn't made in Build: ShowTip makes it
 * for each battle.
 */
using Duskroll.Battle.View.Hud;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Platform;
using Duskroll.Ui.Widgets;

namespace Duskroll.Shell;

public sealed partial class Loading
{
    private DuskScene _dusk = null!;
    /// <summary>
    /// Parent of all that is shown before a battle, the tip included, so that Arrange can switch it
    /// with one flag.
    /// </summary>
    private Widget _battle = null!;
    private Image _ground = null!;
    private Label _mode = null!;
    private Label _place = null!;
    private Label _goal = null!;
    /// <summary>
    /// OnFrame passes it the elapsed share of the loading time while a battle is awaited.
    /// </summary>
    private LoadingRoad _road = null!;
    /// <summary>
    /// Null until the first battle, and again whenever ShowTip gets no tip.
    /// </summary>
    private Widget? _words;

    protected override void Build()
    {
        (Anchor, StopsPointer) = (Anchor.Fill, true);
        // The loading indicator's Switch starts its fades on this same instance, and IsFadingIn
        // reads it.
        Components.Add(_dissolve);
        Children =
        [
            new Panel(new PanelStyle(Look.Night)) { Anchor = Anchor.Fill, Margins = new(-600) },
            _dusk = new DuskScene(),
            _battle = new Widget
            {
                Anchor = Anchor.Fill, Children =
                [
                    _ground = new Image { Anchor = Anchor.Fill, Margins = new(-160, -90), Covers = true, StopsPointer = false },
                    new Image(new("dusk/stage"))
                    {
                        Anchor = Anchor.Fill, Margins = new(-340, -110), KeepsShape = false, Alpha = 0.7f, StopsPointer = false,
                    },
                    new ColumnShade(1300) { Alpha = 0.7f },
                    new Panel(new PanelStyle(Look.Night.Fade(0), Look.Night.Fade(0.9f)))
                    {
                        // Hangs 60 below the edge, so its top is 440 above it: behind the tip, at
                        // 46 to 150, and the road's bar at 202.
                        Anchor = Anchor.BottomEdge, Margins = new(-100, 0, -100, -60), Height = 500, StopsPointer = false,
                    },
                    _mode = new Label(Look.Caption with { Size = 30, Weight = 800, Color = Look.AmberLight })
                    {
                        Anchor = Anchor.TopLeft, Position = new(82, -108), Wraps = false,
                    },
                    new VerticalLayout
                    {
                        Anchor = Anchor.TopLeft, Position = new(80, -160), Width = 860, Spacing = 20, Stretch = false,
                        Align = Anchor.TopLeft, Children =
                        [
                            _place = new Label(Look.Title with { Size = 144, Weight = 900, Spacing = 0, LineHeight = 1.04f })
                            {
                                // The layout doesn't stretch its children, so the label sets the
                                // width at which a long map name wraps.
                                Width = 860,
                            }, _goal = new Label(Look.Strong with { Size = 27 }) { Width = 860 },
                        ],
                    },
                    _road = new LoadingRoad { Anchor = Anchor.BottomEdge, Margins = new(80, 0, 80, 202), Height = 300 },
                ],
            },
        ];
        // A new screen isn't going to a battle yet, so it starts with the title picture.
        Arrange();
    }

    /// <summary>Shows the battle's picture, or the title picture on the way to the menus.</summary>
    private void Arrange() => (_battle.Active, _dusk.Object.Active) = (_goingToBattle, !_goingToBattle);

    /// <summary>Created anew for each battle, since this screen survives a change of language.</summary>
    private void ShowTip(LoadingMessageData? tip)
    {
        _words?.Object.Destroy();
        // An empty list of messages gives a null tip, and then no row. Control and Drag show a row
        // of controls and ignore the tip's message and icon.
        _words = tip == null ? null : new HorizontalLayout
        {
            Anchor = Anchor.BottomEdge, Margins = new(80, 0, 80, 46), Height = 104, Spacing = 28, Align = Anchor.Left, Stretch = false,
            Children = tip.Mode switch
            {
                LoadingMessageData.ExhibitionMode.Control => [MakeControl(0)],
                LoadingMessageData.ExhibitionMode.Drag => [MakeControl(1)],
                _ => [.. MakeIcon(tip.Icon), MakeWords(tip.Message)],
            },
        };
        // The row has to join the widgets from Build, not replace them: ShowBattle starts _road
        // after this.
        if (_words != null)
            _battle.Children = [_words];
    }

    private static ControlRow MakeControl(int which)
    {
        var row = ControlRow.OfTank(Device.IsPhone)[which];
        row.Width = 760;
        return row;
    }

    /// <summary>
    /// Empty without an icon, so that the spread in ShowTip adds nothing and the words come first
    /// in the row.
    /// </summary>
    private static IEnumerable<Widget> MakeIcon(Picture? icon) => icon == null ? [] :
    [
        new Panel(Look.Icon.Panel)
        {
            // As high as the row; margins of 16 leave 72 by 72 for the picture.
            Size = new(104), Children = [new Image(icon) { Anchor = Anchor.Fill, Margins = new(16), StopsPointer = false }],
        },
    ];

    private static VerticalLayout MakeWords(string tip) => new()
    {
        Spacing = 6, Align = Anchor.Left, Grow = 1, Children =
        [
            new Label(Texts.GoodToKnow, Look.Caption with { Size = 19, Weight = 800, Color = Look.AmberLight }),
            new Label(tip, Look.Strong with { Size = 31 }),
        ],
    };
}
