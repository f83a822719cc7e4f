namespace Duskroll.Engine.Interface;

// Hit testing.
public sealed partial class Display
{
    private readonly List<SceneObject> _hits = [];

    /// <summary>Window pixels per canvas unit, for root canvases.</summary>
    public float PixelsPerUnit => MathF.Min(Width / Canvas.Reference.X, Height / Canvas.Reference.Y);

    /// <summary>The topmost widget at a window position that stops the pointer, or null.</summary>
    public SceneObject? GetTop(Vector2 pixel)
    {
        _hits.Clear();
        Collect(pixel, _hits, onlyFirst: true);
        return _hits.Count > 0 ? _hits[0] : null;
    }

    /// <summary>All widgets at a window position that stop the pointer, topmost first.</summary>
    [ForTests]
    public List<SceneObject> GetUnder(Vector2 pixel)
    {
        var found = new List<SceneObject>();
        GetUnder(pixel, found);
        return found;
    }

    /// <summary>Like <see cref="GetUnder(Vector2)"/>, without allocating a list.</summary>
    public void GetUnder(Vector2 pixel, List<SceneObject> found)
    {
        found.Clear();
        Collect(pixel, found, onlyFirst: false);
    }

    private void Collect(Vector2 pixel, List<SceneObject> found, bool onlyFirst)
    {
        // Nothing outside of the window can be hit.
        if (pixel.X < 0 || pixel.Y < 0 || pixel.X > Width || pixel.Y > Height)
            return;
        for (var i = _canvases.Count - 1; i >= 0; i--)
        {
            if (_canvases[i] is { PaintsItself: true, IsShown: true } canvas && Collect(canvas.Object, canvas, pixel, found, onlyFirst))
                return;
        }
    }

    /// <summary>Collects hits from front to back. Returns true when the search can end.</summary>
    private static bool Collect(SceneObject item, Canvas canvas, Vector2 pixel, List<SceneObject> found, bool onlyFirst)
    {
        if (!item.Active || item.Placement is { Alpha: <= 0.001f } or { LetsThrough: true }
            || (item.Placement?.Canvas is { } other && other != canvas && (other.PaintsItself || !other.Enabled)))
            return false;
        var placement = item.Placement;
        var local = placement?.ToLocal(pixel) ?? default;
        var inside = placement != null && placement.Rect.Contains(local);
        if (!inside && placement != null && IsMasked(item))
            return false;
        for (var i = item.Children.Count - 1; i >= 0; i--)
        {
            if (Collect(item.Children[i], canvas, pixel, found, onlyFirst))
                return true;
        }
        if (!inside || !IsHit(item, local))
            return false;
        found.Add(item);
        return onlyFirst;
    }

    private static bool IsMasked(SceneObject item)
    {
        foreach (var component in item.ComponentList)
        {
            if (component is Widget { Masks: true })
                return true;
        }
        return false;
    }

    private static bool IsHit(SceneObject item, Vector2 local)
    {
        foreach (var component in item.ComponentList)
        {
            if (component is Widget { Enabled: true } widget && widget.IsHit(local))
                return true;
        }
        return false;
    }
}
