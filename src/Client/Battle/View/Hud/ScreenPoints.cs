using Duskroll.Engine.Interface;
using Duskroll.Engine.Physics;

namespace Duskroll.Battle.View.Hud;

/// <summary>Hit tests for components that read touches directly.</summary>
internal sealed class ScreenPoints(Host host)
{
    /// <summary>Tag of widgets on which a drag may start.</summary>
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

    /// <summary>True when the point is inside the widget, not on its edge.</summary>
    public static bool InsideCorners(Widget rect, Vector2 point)
    {
        var bounds = rect.Placement.GetBounds();
        return point.X > bounds.X && point.X < bounds.Right && point.Y > bounds.Y && point.Y < bounds.Top;
    }
}
