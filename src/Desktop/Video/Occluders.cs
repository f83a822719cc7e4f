using Duskroll.Engine.Drawing;

namespace Duskroll.Desktop.Video;

/// <summary>Finds the objects that cover the subject of a camera, as a tank in battle. Large ones fade in front of it, small ones are
/// hidden.</summary>
internal sealed class Occluders
{
    /// <summary>Small objects that are hidden, with the last frame in which they were hidden, and the last time at which they covered the
    /// subject.</summary>
    private readonly Dictionary<Renderer, (long Frame, double Time)> _hidden = [];
    private long _frame;
    private double _time;
    private Vector3 _subject;
    private Vector3 _eye;
    private bool _isFirst;

    /// <summary>Called before each picture of a camera that has a subject.</summary>
    public void Begin(Vector3 subject, Vector3 eye, double time, long frame)
    {
        _isFirst = frame > _frame + 1;
        (_subject, _eye, _time, _frame) = (subject, eye, time, frame);
    }

    public void Evict(long oldest)
    {
        foreach (var (renderer, (frame, _)) in _hidden)
        {
            if (frame < oldest)
                _hidden.Remove(renderer);
        }
    }

    /// <summary>Returns false for a hidden object. <paramref name="fade"/> is the way in which a visible one fades.</summary>
    public bool IsVisible(MeshRenderer renderer, out OcclusionFade fade)
    {
        fade = FindFade(renderer);
        if (fade == OcclusionFade.None || !IsSmall(renderer))
            return true;
        // Next to the subject it is drawn completely, too.
        fade = OcclusionFade.None;
        return !IsHidden(renderer);
    }

    /// <summary>Returns None for objects that can't hide the subject, which saves a test for each of their pixels. Not in the first
    /// picture, so that the shaders are compiled while the loading screen still covers it, instead of during the battle.</summary>
    private OcclusionFade FindFade(MeshRenderer renderer)
    {
        const float Near = 13;
        const float Aside = 2.2f;
        if (renderer.OcclusionFade == OcclusionFade.None)
            return OcclusionFade.None;
        if (_isFirst || WasHidden(renderer, out _))
            return renderer.OcclusionFade;
        var bounds = renderer.Bounds;
        if (renderer.OcclusionFade == OcclusionFade.Close && Vector3.Distance(_eye, Vector3.Clamp(_eye, bounds.Min, bounds.Max)) < Near)
            return OcclusionFade.Close;
        // Tests overlapping spheres along the line from the camera to the subject.
        var steps = (int)(Vector3.Distance(_eye, _subject) / Aside) + 1;
        for (var i = 0; i <= steps; i++)
        {
            var point = Vector3.Lerp(_eye, _subject, (float)i / steps);
            if (Vector3.Distance(point, Vector3.Clamp(point, bounds.Min, bounds.Max)) < Aside * 1.2f)
                return renderer.OcclusionFade;
        }
        return OcclusionFade.None;
    }

    /// <summary>Small objects, including treetops, are hidden as a whole: cutting them would leave shards.</summary>
    private static bool IsSmall(MeshRenderer renderer)
    {
        // Heaps of gravel are larger: they would leave a black footprint, and their bounding box is in the way long before they are.
        var small = renderer.OcclusionFade == OcclusionFade.Close ? 7 : 4.6f;
        return renderer.Mesh is { } mesh && Vector3.TransformNormal(mesh.Bounds.Extents, renderer.Object.World).Length() <= small;
    }

    /// <summary>Whether a small object is hidden because it covers the subject. It reappears only when it is well out of the way and after
    /// a delay, so that it doesn't flicker (hysteresis). Solid objects must cover the subject itself, so that a wall along which a tank
    /// drives stays visible.</summary>
    private bool IsHidden(MeshRenderer renderer)
    {
        const double Pause = 0.3;
        var isGone = WasHidden(renderer, out var last);
        var isInTheWay = renderer.OcclusionFade == OcclusionFade.Between
            ? IsInTheWay(renderer, isGone ? 2.2f : 1.4f)
            : IsInTheWay(renderer, isGone ? 3.2f : 2) || IsBeforeEye(renderer.Bounds, isGone ? 1.5f : 0);
        if (!isInTheWay && (!isGone || _time - last > Pause))
            return false;
        _hidden[renderer] = (_frame, isInTheWay ? _time : last);
        return true;
    }

    /// <summary>Whether the object was hidden in the previous picture, and when it last covered the subject.</summary>
    private bool WasHidden(Renderer renderer, out double time)
    {
        var isKnown = _hidden.TryGetValue(renderer, out var last);
        time = last.Time;
        return isKnown && last.Frame >= _frame - 1;
    }

    /// <summary>True for treetops close to the camera, which cover half of the battlefield even beside the line to the subject. Bushes are
    /// too low for that, and posts too slim.</summary>
    private bool IsBeforeEye(in Bounds bounds, float more) =>
        bounds.Max.Y > _eye.Y - 1.5f && MathF.Max(bounds.Extents.X, bounds.Extents.Z) > 1
        && Vector3.Distance(_eye, Vector3.Clamp(_eye, bounds.Min, bounds.Max)) < 7 + more;

    /// <summary>True when the object comes near the line from the camera to the subject. <paramref name="aside"/> is the distance at the
    /// subject; it shrinks towards the camera.</summary>
    private bool IsInTheWay(MeshRenderer renderer, float aside)
    {
        const float Behind = 2;
        var world = renderer.Object.World;
        if (renderer.Mesh is not { } mesh || !Matrix4x4.Invert(world, out var toMesh))
            return false;
        var bounds = mesh.Bounds;
        var length = Vector3.Distance(_eye, _subject);
        for (var ahead = 0f; ahead < length - Behind; ahead += 0.5f)
        {
            var point = Vector3.Lerp(_eye, _subject, ahead / length);
            var inside = Vector3.Transform(point, toMesh);
            var nearest = Vector3.Transform(Vector3.Clamp(inside, bounds.Min, bounds.Max), world);
            if (Vector3.Distance(point, nearest) < aside * ahead / length)
                return true;
        }
        return false;
    }
}
