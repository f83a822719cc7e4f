/*
 * Builds the upgrade dialog: a dimmed background, and on it a window with a title strip, an
 * explanation, a list of changing values and three buttons. Show writes the explanation and the
 * two prices, and AddRow puts what MakeRow returns at the end of the list; both need Build first.
 * Presses only call the callbacks, so closing and paying are up to whoever set them.
 */
using Duskroll.Engine.Interface;
using Duskroll.Ui;

namespace Duskroll.Garage.Windows;

public sealed partial class PartUpgradePopup
{
    private Label _explanation = null!;
    /// <summary>
    /// Rows appear in the order of the AddRow calls. Three of them take 3 × 90 + 2 × 14 = 298 of
    /// the height of 360; a fourth would need 402.
    /// </summary>
    private VerticalLayout _rows = null!;
    /// <summary>
    /// Both buying buttons are made without a text and get their prices from Show.
    /// </summary>
    private Button _buy = null!;
    private Button _buyNow = null!;

    protected override void Build()
    {
        Anchor = Anchor.Fill;
        // The dimming panel comes first so that it lies beneath the window. The cross and the
        // Cancel button both end in Cancelled.
        Children =
        [
            new Panel(new PanelStyle(Look.Dim)) { Anchor = Anchor.Fill },
            new Panel(Look.Window) { Size = new(1000, 700), Children =
            [
                new Panel(Look.TitleStrip) { Anchor = Anchor.TopEdge, Size = new(-4, 87), Position = new(0, -5), Children =
                [
                    new Label(Texts.PartUpgrade, Look.Title) { Anchor = Anchor.Left, Position = new(38, 0) },
                    new Button(Look.Icon) { Anchor = Anchor.Right, Position = new(-26, 0), Size = new(56, 56), Clicked = () => Cancelled?.Invoke(), Children =
                    [
                        new Image(Icons.Get("close")) { Anchor = Anchor.Fill, StopsPointer = false },
                    ]},
                ]},
                _explanation = new Label(Look.Note with { Size = 26 }) { Anchor = Anchor.TopLeft, Position = new(40, -120), Size = new(920, 34) },
                _rows = new VerticalLayout { Anchor = Anchor.TopLeft, Position = new(40, -180), Size = new(920, 360), Spacing = 14 },
                new HorizontalLayout { Anchor = Anchor.BottomLeft, Position = new(40, 44), Spacing = 20, Children =
                [
                    new Button(Ui.Texts.Cancel, Look.Plain) { Size = new(290, 96), Clicked = () => Cancelled?.Invoke() },
                    _buy = new Button(Look.Main) { Size = new(300, 96), Clicked = () => Bought?.Invoke() },
                    _buyNow = new Button(Look.Premium) { Size = new(290, 96), Clicked = () => BoughtNow?.Invoke() },
                ]},
            ]},
        ];
    }

    /// <summary>
    /// The columns have fixed places: the present value has 112 from 640 up to 752, and the new one
    /// ends at 900, 20 before the row's edge. Longer texts need these numbers changed together.
    /// </summary>
    private static Panel MakeRow(string name, string now, string then, Color color) => new(Look.Row)
    {
        Size = new(920, 90),
        Children =
        [
            new Label(name, Look.Strong with { Size = 28 }) { Anchor = Anchor.Left, Position = new(28, 0) },
            new Label(now, Look.Note with { Size = 28 }) { Anchor = Anchor.Left, Position = new(640, 0) },
            new Label(then, Look.Value with { Color = color }) { Anchor = Anchor.Left, Position = new(752, 0), Size = new(148, 40) },
        ],
    };
}
