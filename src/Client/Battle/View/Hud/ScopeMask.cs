/*
 * Paints a translucent ring from 500 to 2400 units around the centre, leaving the round view open,
 * and an opaque black rim over its inner edge.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Battle.View.Hud;

/// <summary>Black frame around the round view of the scope.</summary>
public sealed class ScopeMask : Widget
{
    public const float Radius = 500;
    private const float Far = 2400;

    protected override void Build() => Anchor = Anchor.Fill;

    protected override void Paint(Painter painter)
    {
        painter.Arc(default, Far, Far - Radius, 0, 360, Look.Night.Fade(0.6f));
        painter.Arc(default, Radius + 4, 8, 0, 360, Color.Black);
    }
}
