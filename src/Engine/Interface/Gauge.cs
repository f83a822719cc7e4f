using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Engine.Interface;

/// A bar that shows how much there is of something.
public class Gauge : Widget
{
    private float _value;
    private Color _color = Look.Amber;

    /// 0 to 1.
    public float Value
    {
        get => _value;
        set
        {
            value = Maths.Clamp01(value);
            if (_value == value)
                return;
            _value = value;
            Repaint();
        }
    }

    public Color Color
    {
        get => _color;
        set
        {
            if (_color == value)
                return;
            _color = value;
            Repaint();
        }
    }

    /// The unfilled part; fully clear for none.
    public PanelStyle Groove { get; set; } = Look.Bar;

    protected internal override float MeasureWidth() => 200;

    protected internal override float MeasureHeight(float width) => 12;

    protected internal override void Paint(Painter painter)
    {
        painter.Panel(Rect, Groove);
        painter.Panel(Rect with { Width = Rect.Width * _value }, Look.BarFill, _color);
    }
}
