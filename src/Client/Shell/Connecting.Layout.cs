/*
 * Builds the connection screen and arranges its three looks: the full picture, the bar over a
 * dimmed game, and the night picture without a connection. `Build` creates the widgets and leaves
 * the screen inactive; `Arrange` only switches styles, colours and visibility according to
 * `_isOverGame` and `IsOffline`, so it has to run again after either changes. The horizon gauge is
 * also the progress bar and holds the progress itself.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;

namespace Duskroll.Shell;

public partial class Connecting
{
    private static readonly TextStyle _name = Look.Title with { Size = 152, Weight = 900, Spacing = 22, Align = TextAlign.Centre };
    /// <summary>
    /// The title is a localized message while offline, not the game's name, so it gets smaller
    /// letters with less space between them.
    /// </summary>
    private static readonly TextStyle _trouble = _name with { Size = 115, Spacing = 5 };
    private static readonly TextStyle _corner = Look.Note with { Size = 20 };

    /// <summary>
    /// This and the widgets below are null until `Build` assigns them, so `Message`, `Progress` and
    /// `Arrange` can't be used earlier.
    /// </summary>
    private DuskScene _scene = null!;
    private Panel _dim = null!;
    private Label _title = null!;
    private Label _message = null!;
    private Label _tip = null!;
    private Label _left = null!;
    private Label _right = null!;
    private Gauge _horizon = null!;
    private Image _spark = null!;

    protected string Message { set => _message.Text = value; }

    private float Progress
    {
        get => _horizon.Value;
        set
        {
            _horizon.Value = value;
            // Keeps the spark at the tip of the bar, so it must follow the new value. Positions
            // count from the middle, hence the half: at a width of 1926, progress 0.25 gives
            // -481.5 and 1 gives 963.
            _spark.Position = new((_horizon.Value - 0.5f) * _horizon.Width, DuskScene.Horizon - 4);
        }
    }

    protected override void Build()
    {
        (Anchor, Object.Active) = (Anchor.Fill, false);
        Components.Add(_dissolve);
        Children =
        [
            _dim = new Panel(new PanelStyle(Look.Dim)) { Anchor = Anchor.Fill, Margins = new(-600) },
            _scene = new DuskScene(),
            _title = new Label("Duskroll", _name) { Position = new(11, 354), Wraps = false },
            _horizon = new Gauge { Size = new(1926, 9), Position = new(0, DuskScene.Horizon - 4) },
            _spark = new Image(new("dusk/spark")) { Size = new(120) },
            _message = new Label(Look.Heading with { Size = 36, Align = TextAlign.Centre }) { Position = new(0, -316), Wraps = false },
            _tip = new Label(Look.Body with { Size = 26, Color = Look.Ink.Fade(0.78f), Align = TextAlign.Centre })
            {
                Position = new(0, -367), Wraps = false,
            },
            _left = new Label(_corner) { Anchor = Anchor.BottomLeft, Position = new(40, 34), Wraps = false },
            _right = new Label(_corner) { Anchor = Anchor.BottomRight, Position = new(-40, 34), Wraps = false },
        ];
    }

    /// <summary>Shows the full picture; over a running game only the horizon bar, unless the server doesn't answer.</summary>
    private void Arrange()
    {
        // Picture and dimming exclude each other: the dimming lets the running game show through,
        // which the picture would cover.
        var isWhole = !_isOverGame || IsOffline;
        (_title.Style, _title.Position) = IsOffline ? (_trouble, new Vector2(5, 387)) : (_name, new Vector2(11, 354));
        (_scene.Object.Active, _title.Active, _left.Active, _right.Active, _dim.Active) = (isWhole, isWhole, isWhole, isWhole, !isWhole);
        _scene.IsNight = IsOffline;
        _spark.Active = !IsOffline;
        _horizon.Color = IsOffline ? Look.Bad.Fade(0.7f) : Look.AmberLight;
    }
}
