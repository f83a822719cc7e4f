using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Engine.Interface;

/// A filled shape; the pointer does not pass through it.
public class Panel : Widget
{
    private PanelStyle _style;
    private Color _tint = Color.White;

    public Panel() : this(Look.Plate)
    {
    }

    public Panel(PanelStyle style)
    {
        _style = style;
        StopsPointer = true;
    }

    public PanelStyle Style
    {
        get => _style;
        set
        {
            _style = value;
            Repaint();
        }
    }

    /// Multiplies all of the style's colours.
    public Color Tint
    {
        get => _tint;
        set
        {
            _tint = value;
            Repaint();
        }
    }

    protected internal override void Paint(Painter painter) => painter.Panel(Rect, _style, _tint);
}
