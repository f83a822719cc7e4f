/*
 * Paints an arc whose sweep is Value times 360 degrees. Value and Color ask for a repaint only
 * when they really change, so they can be set each frame at little cost.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Battle.View.Hud;

/// A ring that fills up clockwise from its top.
public sealed class RingGauge(float radius, float thickness) : Widget
{
    private Color _color = Look.Amber;
    private float _value = 1;

    /// A full one is not shown.
    public bool HidesWhenFull { get; init; }

    /// 0 to 1.
    public float Value
    {
        get => _value;
        set
        {
            // Clamped before the comparison, so going from 1 to 1.2 counts as no change.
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

    protected override void Build() => Size = new(radius * 2);

    protected override void Paint(Painter painter)
    {
        // With HidesWhenFull a value of 1 paints nothing, while 0.5 paints half a ring.
        if (_value < 1 || !HidesWhenFull)
            painter.Arc(default, radius, thickness, 0, 360 * _value, _color);
    }
}
