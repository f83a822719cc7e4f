using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Battle.View.Hud;

/// A ring that fills up clockwise from its top.
public sealed class RingGauge(float radius, float thickness) : Widget
{
    /// A full one is not shown.
    public bool HidesWhenFull { get; init; }

    /// 0 to 1.
    public float Value { get; set => SetPainted(ref field, Maths.Clamp01(value)); } = 1;

    public Color Color { get; set => SetPainted(ref field, value); } = Look.Amber;

    protected override void Build() => Size = new(radius * 2);

    protected override void Paint(Painter painter)
    {
        if (Value < 1 || !HidesWhenFull)
            painter.Arc(default, radius, thickness, 0, 360 * Value, Color);
    }
}
