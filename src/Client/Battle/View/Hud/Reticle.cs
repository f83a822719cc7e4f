/*
 * Paints one of three crosshairs, depending on the shape given to the constructor. Aim and Friend
 * go through PaintSight twice, first as a wider dark outline and then in Color; Scope is drawn
 * once with thin lines.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Battle.View.Hud;

/// <summary>Crosshair of the gun or the scope.</summary>
public sealed class Reticle(Reticle.Shape shape) : Widget
{
    public const float Radius = 32;

    public enum Shape
    {
        Aim,
        Friend,
        Scope,
    }

    public Color Color { get; set => SetPainted(ref field, value); } = Look.Ink;

    protected override void Build() => Size = new(120, 120);

    protected override void Paint(Painter painter)
    {
        if (shape == Shape.Scope)
        {
            PaintScope(painter, Color.Fade(0.4f));
            return;
        }
        // Dark outline for contrast on bright backgrounds.
        PaintSight(painter, Look.Night.Fade(0.5f * Color.A), 1.5f);
        PaintSight(painter, Color, 0);
    }

    /// <summary>
    /// The edge widens strokes on both sides: at 1.5 the ring of 3 becomes 6 thick and reaches 1.5
    /// further out and in.
    /// </summary>
    private void PaintSight(Painter painter, Color color, float edge)
    {
        if (shape == Shape.Friend)
        {
            painter.Arc(default, Radius + edge, 4 + (2 * edge), 0, 360, color);
            painter.Line(new(-21, -21), new(21, 21), 4 + (2 * edge), color);
            return;
        }
        painter.Arc(default, Radius + edge, 3 + (2 * edge), 0, 360, color);
        // Radius and thickness are equal, which makes this a filled dot.
        painter.Arc(default, 3 + edge, 3 + edge, 0, 360, color);
        foreach (var way in (ReadOnlySpan<Vector2>)[new(1, 0), new(-1, 0), new(0, 1), new(0, -1)])
            painter.Line(way * (40 - edge), way * (56 + edge), 4 + (2 * edge), color);
    }

    /// <summary>Draws lines to the edge of the scope, and distance marks.</summary>
    private static void PaintScope(Painter painter, Color color)
    {
        // The lines leave 90 units free around the centre, and none runs upwards.
        painter.Line(new(-ScopeMask.Radius, 0), new(-90, 0), 2, color);
        painter.Line(new(90, 0), new(ScopeMask.Radius, 0), 2, color);
        painter.Line(new(0, -ScopeMask.Radius), new(0, -90), 2, color);
        // Marks get wider downwards: the first lies 160 below the centre and is 36 wide, the
        // fourth 370 below and 60 wide.
        for (var mark = 1; mark <= 4; mark++)
            painter.Line(new(-14 - (mark * 4), -90 - (mark * 70)), new(14 + (mark * 4), -90 - (mark * 70)), 2, color);
    }
}
