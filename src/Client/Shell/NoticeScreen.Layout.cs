/*
 * Lays out the notice that the derived screens share: a backdrop, a column of text with the
 * button, and the player's number at the bottom. The properties Headline, Sentence and Action
 * write straight into these widgets, so Build has to run before they are used. A derived screen
 * adds its own widgets through Details, which come between the sentence and the button. OnEnabled
 * fills in the caption, the number and the model each time the screen opens.
 */
using Duskroll.Engine.Interface;
using Duskroll.Ui.Widgets;

namespace Duskroll.Shell;

public partial class NoticeScreen
{
    private Label _caption = null!;
    private Label _headline = null!;
    private Label _sentence = null!;
    private Label _numberCaption = null!;
    /// <summary>
    /// Shows App.Env.PublicGUID, read anew at each opening.
    /// </summary>
    private Label _number = null!;
    /// <summary>
    /// Hidden until Action gets a caption that isn't empty. The click looks up Pressed only when it
    /// happens, so a screen can set or change Pressed after Build; null does nothing.
    /// </summary>
    private Button _action = null!;
    /// <summary>
    /// Gets its model at the first opening and keeps it for later ones.
    /// </summary>
    private ModelView _wren = null!;

    /// <summary>Widgets below the sentence.</summary>
    protected virtual IEnumerable<Widget> Details => [];

    /// <summary>
    /// The screen starts inactive and shows only once it is activated, as Maintenance does in
    /// Setup.
    /// </summary>
    protected override void Build()
    {
        (Anchor, StopsPointer, Object.Active) = (Anchor.Fill, true, false);
        // Listed from back to front. The ground's panel has its top at -110 and the haze above it
        // starts at -112, so the two overlap by 2 and leave no gap at the horizon.
        Children =
        [
            new Panel(new PanelStyle(Look.Night)) { Anchor = Anchor.Fill, Margins = new(-600) },
            new Image(new("dusk/sky"))
            {
                KeepsShape = false, Anchor = DuskScene.Sky.Anchor, Size = DuskScene.Sky.Size, Pivot = DuskScene.Sky.Pivot,
                Position = new(120, -110),
            },
            new Panel(new PanelStyle(new(0x1A1B1E), Look.Night)) { Size = new(4000, 1400), Pivot = new(0.5f, 1), Position = new(0, -110) },
            new Panel(new PanelStyle(Color.Clear, new(0x1A1B1E))) { Size = new(4000, 70), Pivot = new(0.5f, 0), Position = new(0, -112) },
            // Blurred and with the gun turned away, so that it doesn't distract from the text.
            new Image(new("dusk/tank-behind") { PointsAhead = true })
            {
                Size = new(890, 534), Pivot = new(0.5f, 0), Position = new(330, -368), StopsPointer = false,
            },
            new Image(new("dusk/shade") { PointsAhead = true })
            {
                // Reaches beyond the screen on all sides and gives up its proportions to fill that
                // area.
                Anchor = Anchor.Fill, Margins = new(-340, -210), KeepsShape = false, StopsPointer = false,
            },
            _wren = new ModelView
            {
                Size = new(2400, 1750), Pivot = new(0.5f, 1), Position = new(519, 426), Yaw = 180, Pitch = 0, KeepsSides = false,
            },
            new VerticalLayout
            {
                Anchor = Anchor.Left, Position = new(82, 8), Size = new(1000, 760), Spacing = 42, Stretch = false,
                Align = Anchor.Left, Children =
                [
                    _caption = new Label(Look.Caption with { Size = 24, Weight = 800, Color = Look.AmberLight }),
                    _headline = new Label(Look.Title with { Size = 128, Weight = 900, Spacing = 0, LineHeight = 1.04f }) { Width = 860 },
                    _sentence = new Label(Look.Body with { Size = 28, LineHeight = 1.45f }) { Width = 780 },
                    .. Details,
                    _action = new Button(MainButton.Amber) { Size = new(420, 96), Active = false, Clicked = () => Pressed?.Invoke() },
                ],
            },
            new Image(new("logo")) { Anchor = Anchor.TopLeft, Position = new(78, -74), Size = new(92, 58) },
            new Label("Duskroll", Look.Title with { Size = 31, Spacing = 6 })
            {
                Anchor = Anchor.TopLeft, Position = new(190, -80), Wraps = false,
            },
            new HorizontalLayout
            {
                Anchor = Anchor.BottomLeft, Position = new(82, 64), Spacing = 12, Children =
                [
                    _numberCaption = new Label(Look.Note with { Size = 21 }),
                    _number = new Label(Look.Strong with { Size = 24, Spacing = 1 }),
                ],
            },
        ];
    }
}
