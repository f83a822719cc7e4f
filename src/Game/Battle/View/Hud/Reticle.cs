/*
 * Paints one of three marks around its middle: a dot, a ring with a stroke across, or a ring with
 * four ticks. The shape is fixed on construction, while colors and load change through setters
 * that share Set, which asks for a repaint only when the value differs.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Battle.View.Hud;

/// The mark that is laid over a target. An arc around it tells how far the gun is loaded.
public sealed class Reticle(Reticle.Shape shape) : Widget
{
    private const float Radius = 46;

    private Color _color = Look.Ink;
    private Color _loadColor = Look.Amber;
    private float _loaded = 1;

    public enum Shape
    {
        Aim,
        Friend,
        Centre,
    }

    public Color Color
    {
        get => _color;
        set => Set(ref _color, value);
    }

    public Color LoadColor
    {
        get => _loadColor;
        set => Set(ref _loadColor, value);
    }

    /// 0 right after a shot, 1 when the next shell is in; a full arc is not shown.
    public float Loaded
    {
        get => _loaded;
        set => Set(ref _loaded, Maths.Clamp01(value));
    }

    /// <summary>
    /// Twice 74, the distance from the middle to the outer ends of the ticks.
    /// </summary>
    protected override void Build() => Size = new(148, 148);

    protected override void Paint(Painter painter)
    {
        // Centre and Friend return from here, so Loaded and LoadColor show on Aim alone.
        switch (shape)
        {
            case Shape.Centre:
                painter.Arc(default, 4, 4, 0, 360, _color);
                return;
            case Shape.Friend:
                painter.Arc(default, Radius, 5, 0, 360, _color);
                painter.Line(new(-30, -30), new(30, 30), 5, _color);
                return;
        }
        painter.Arc(default, Radius, 4, 0, 360, _color);
        painter.Line(new(54, 0), new(74, 0), 4, _color);
        painter.Line(new(-54, 0), new(-74, 0), 4, _color);
        painter.Line(new(0, 54), new(0, 74), 4, _color);
        painter.Line(new(0, -54), new(0, -74), 4, _color);
        // Lies over the ring at the same radius, but thicker: 0.25 gives an arc of 90 degrees.
        if (_loaded < 1)
            painter.Arc(default, Radius, 7, 0, 360 * _loaded, _loadColor);
    }

    private void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        Repaint();
    }
}
