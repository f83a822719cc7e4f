/*
 * Paints the strokes directly instead of using child widgets, taking their number and colours from
 * the properties.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Ui.Widgets;

/// <summary>A level as a row of strokes: reached, next (green) and remaining.</summary>
public sealed class Pips : Widget
{
    private const float Gap = 5;

    private static readonly PanelStyle _pip = new(Color.White) { Radius = 2 };

    public int Count { get; set => SetPainted(ref field, value); } = 7;

    public int Reached { get; set => SetPainted(ref field, value); }

    public bool ShowsNext { get; set => SetPainted(ref field, value); }

    public Color Color { get; set => SetPainted(ref field, value); } = Look.Amber;

    protected override float MeasureWidth() => Count * 30;

    protected override float MeasureHeight(float width) => 12;

    protected override void Paint(Painter painter)
    {
        // A step is a stroke plus its gap. The extra Gap lets the last stroke end at the right
        // edge: 7 strokes in a width of 210 give steps of 215 / 7, about 30.7.
        var width = (Rect.Width + Gap) / Math.Max(1, Count);
        for (var i = 0; i < Count; i++)
        {
            // With Reached at 3, strokes 0 to 2 are filled and only stroke 3 can be green.
            var color = i < Reached ? Color : i == Reached && ShowsNext ? Look.Good : Look.Groove;
            painter.Panel(new(Rect.X + (i * width), Rect.Y, width - Gap, Rect.Height), _pip, color);
        }
    }
}
