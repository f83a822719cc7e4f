using Duskroll.Engine.Interface;
using Duskroll.Engine.Physics;

namespace Duskroll.Battle.View.Hud;

/// <summary>What lies under a point of the window, for what reads touches by itself.</summary>
internal sealed class ScreenPoints(Host host)
{
    /// <summary>Elements with this tag let drags begin through them.</summary>
    public const string DontIgnoreDrag = "DontIgnoreDrag";

    private readonly List<SceneObject> _hits = [];

    public bool UIClick(Vector2 point, bool checkTag = false)
    {
        host.Get<Display>().GetUnder(point, _hits);
        foreach (var hit in _hits)
        {
            if (hit.Layer == Layers.Interface && !(checkTag && hit.Tag == DontIgnoreDrag))
                return true;
        }
        return false;
    }

    public static bool InsideRects(List<Widget> rects, Vector2 point)
    {
        foreach (var rect in rects)
        {
            if (rect.ActiveInScene && InsideCorners(rect, point))
                return true;
        }
        return false;
    }

    /// <summary>Strictly inside.</summary>
    public static bool InsideCorners(Widget rect, Vector2 point)
    {
        var bounds = rect.Placement.GetBounds();
        return point.X > bounds.X && point.X < bounds.Right && point.Y > bounds.Y && point.Y < bounds.Top;
    }
}
