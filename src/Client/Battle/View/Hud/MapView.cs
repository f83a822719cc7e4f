/*
 * Paints a round section of the map in map coordinates: the circle moves to the given point while
 * the picture stays centred on the origin. A new map or a changed view requests a repaint, and
 * Paint works from the stored values.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Battle.View.Hud;

/// <summary>Circular section of the map. The widget's origin is the map's centre.</summary>
public sealed class MapView : Widget
{
    private Picture? _map;
    private Vector2 _seen;
    private float _radius;

    public Picture? Map
    {
        get => _map;
        set
        {
            _map = value;
            Repaint();
        }
    }

    public Color Ground { get; set => SetPainted(ref field, value); } = Look.Groove;

    public void ShowAround(Vector2 at, float radius)
    {
        // An unchanged view costs no repaint, so this can be called often.
        if ((_seen, _radius) == (at, radius))
            return;
        (_seen, _radius) = (at, radius);
        Repaint();
    }

    protected override void Paint(Painter painter)
    {
        // Without a map only these two discs are painted.
        painter.Arc(_seen, _radius, _radius, 0, 360, Look.Night.Fade(0.8f));
        painter.Arc(_seen, _radius, _radius, 0, 360, Color.Lerp(Ground, Look.Night, 0.25f).Fade(0.85f));
        if (_map is { } map)
            painter.PictureInCircle(
                new(-map.Width / 2, -map.Height / 2, map.Width, map.Height), map, _seen, _radius, Color.White.Fade(0.85f));
    }
}
