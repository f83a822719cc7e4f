/*
 * Lays out the connecting screen and lets the rest of the class set its message and progress
 * through properties. Build creates the widgets behind them, so neither property can be used
 * before it has run.
 */
using Duskroll.Engine.Interface;

namespace Duskroll.Shell;

public partial class Connecting
{
    private Label _message = null!;
    private Label _tip = null!;
    private Gauge _horizon = null!;
    private Panel _ground = null!;
    private bool _isOverGame;

    protected string Message { set => _message.Text = value; }

    /// <summary>
    /// The gauge itself holds the value, so there is no second copy to keep in step.
    /// </summary>
    private float Progress { get => _horizon.Value; set => _horizon.Value = value; }

    /// <summary>
    /// It starts hidden; once shown, it fills the view and stops the pointer.
    /// </summary>
    protected override void Build()
    {
        (Anchor, StopsPointer, Object.Active) = (Anchor.Fill, true, false);
        Children =
        [
            _ground = new Panel(new PanelStyle(new(0x1B2230), Look.Night)) { Anchor = Anchor.Fill, Margins = new(-600) },
            _horizon = new Gauge { Width = 1920, Height = 9, Position = new(0, -205) },
            _message = new Label(Look.Heading with { Size = 36 }) { Position = new(0, -315), Align = Anchor.Centre, Wraps = false },
            _tip = new Label(Look.Body with { Size = 26 }) { Position = new(0, -368), Align = Anchor.Centre, Wraps = false },
        ];
    }
}
