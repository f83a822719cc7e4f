using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Battle.View;

/// The aim in the screen's middle; an amber arc around it tells how far the gun is loaded.
public sealed class Sight : Widget
{
    private const float Radius = 46;

    private float _loaded = 1;

    /// 0 right after a shot, 1 when it can fire.
    public float Loaded
    {
        get => _loaded;
        set
        {
            _loaded = Maths.Clamp01(value);
            Repaint();
        }
    }

    protected override void Build() => Size = new(148, 148);

    protected override void Paint(Painter painter)
    {
        var ink = Look.Ink.Fade(0.9f);
        painter.Arc(default, Radius, 4, 0, 360, ink);
        painter.Arc(default, 1.5f, 3, 0, 360, ink);
        foreach (var way in (ReadOnlySpan<Vector2>)[new(1, 0), new(-1, 0), new(0, 1), new(0, -1)])
            painter.Line(way * 54, way * 74, 4, ink);
        if (_loaded < 1)
            painter.Arc(default, Radius, 7, 0, 360 * _loaded, Look.Amber);
    }
}
