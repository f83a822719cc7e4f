using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Battle.View.Hud;

/// The mark that is laid over what the gun points at.
public sealed class Reticle(Reticle.Shape shape) : Widget
{
    public const float Radius = 46;

    private Color _color = Look.Ink;

    public enum Shape
    {
        Aim,
        Friend,
        Centre,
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

    protected override void Build() => Size = new(148, 148);

    protected override void Paint(Painter painter)
    {
        switch (shape)
        {
            case Shape.Centre:
                painter.Arc(default, 4, 4, 0, 360, _color);
                break;
            case Shape.Friend:
                painter.Arc(default, Radius, 5, 0, 360, _color);
                painter.Line(new(-30, -30), new(30, 30), 5, _color);
                break;
            default:
                painter.Arc(default, Radius, 3, 0, 360, _color);
                foreach (var way in (ReadOnlySpan<Vector2>)[new(1, 0), new(-1, 0), new(0, 1), new(0, -1)])
                    painter.Line(way * 54, way * 74, 4, _color);
                break;
        }
    }
}
