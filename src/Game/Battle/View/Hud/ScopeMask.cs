/*
 * Paints a dark surround with a round opening in the middle, a black rim, and thin sight lines
 * with range marks below them.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Battle.View.Hud;

/// The tube of the scope around what is seen through it.
public sealed class ScopeMask : Widget
{
    private const float Radius = 500;
    private const float Far = 2400;

    protected override void Build() => Anchor = Anchor.Fill;

    protected override void Paint(Painter painter)
    {
        // A ring 2400 - 500 = 1900 thick, which leaves the opening of radius 500 clear.
        painter.Arc(default, Far, Far - Radius, 0, 360, Look.Night.Fade(0.94f));
        painter.Arc(default, Radius + 4, 8, 0, 360, Color.Black);
        var line = Look.Ink.Fade(0.35f);
        painter.Line(new(-Radius, 0), new(-90, 0), 2, line);
        painter.Line(new(90, 0), new(Radius, 0), 2, line);
        painter.Line(new(0, -Radius), new(0, -90), 2, line);
        // Marks get lower and wider: the first is 36 wide at -160, the fourth 60 wide at -370.
        for (var mark = 1; mark <= 4; mark++)
            painter.Line(new(-14 - (mark * 4), -90 - (mark * 70)), new(14 + (mark * 4), -90 - (mark * 70)), 2, line);
    }
}
