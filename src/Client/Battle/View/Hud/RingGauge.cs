using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Battle.View.Hud;

/// <summary>A circular progress bar that fills clockwise from the top.</summary>
public sealed class RingGauge(float radius, float thickness) : Widget
{
    /// <summary>Whether the ring is hidden at 1.</summary>
    public bool HidesWhenFull { get; init; }

    /// <summary>Progress from 0 to 1.</summary>
    public float Value { get; set => SetPainted(ref field, Maths.Clamp01(value)); } = 1;

    public Color Color { get; set => SetPainted(ref field, value); } = Look.Amber;

    protected override void Build() => Size = new(radius * 2);

    protected override void Paint(Painter painter)
    {
        if (Value < 1 || !HidesWhenFull)
            painter.Arc(default, radius, thickness, 0, 360 * Value, Color);
    }
}
