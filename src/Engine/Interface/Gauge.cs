/*
 * Draws a horizontal bar in two layers: the groove over the whole rectangle, then a fill whose
 * width follows the clamped value.
 */
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Engine.Interface;

/// <summary>A progress bar.</summary>
public class Gauge : Widget
{
    /// <summary>0 to 1.</summary>
    public float Value { get; set => SetPainted(ref field, Maths.Clamp01(value)); }

    public Color Color { get; set => SetPainted(ref field, value); } = Look.Amber;

    /// <summary>Style of the unfilled part; transparent for none.</summary>
    public PanelStyle Groove { get; set; } = Look.Bar;

    protected internal override float MeasureWidth() => 200;

    protected internal override float MeasureHeight(float width) => 12;

    protected internal override void Paint(Painter painter)
    {
        painter.Panel(Rect, Groove);
        // Painted after the groove to lie on top; at 0.25, a bar 200 wide gets a fill of 50.
        painter.Panel(Rect with { Width = Rect.Width * Value }, Look.BarFill, Color);
    }
}
