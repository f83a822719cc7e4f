using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Battle.View.Hud;

/// <summary>A ring that fills up clockwise from its top.</summary>
public sealed class RingGauge(float radius, float thickness) : Widget
{
    /// <summary>A full one is not shown.</summary>
    public bool HidesWhenFull { get; init; }

    /// <summary>0 to 1.</summary>
    public float Value { get; set => SetPainted(ref field, Maths.Clamp01(value)); } = 1;

    public Color Color { get; set => SetPainted(ref field, value); } = Look.Amber;

    protected override void Build() => Size = new(radius * 2);

    protected override void Paint(Painter painter)
    {
        if (Value < 1 || !HidesWhenFull)
            painter.Arc(default, radius, thickness, 0, 360 * Value, Color);
    }
}
