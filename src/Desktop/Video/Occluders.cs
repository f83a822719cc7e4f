using Duskroll.Engine.Drawing;

namespace Duskroll.Desktop.Video;

/// <summary>Finds the objects that cover the subject of a camera, as a tank in battle. Large ones fade in front of it, small ones dissolve
/// as a whole.</summary>
internal sealed class Occluders
{
    /// <summary>Seconds in which a small object dissolves or comes back.</summary>
    private const float FadeTime = 0.15f;

    /// <summary>Dissolved share that leaves an object complete.</summary>
    private const float Unnoticed = 0.01f;

    /// <summary>Small objects near the line to the subject.</summary>
    private readonly Dictionary<Renderer, Cover> _covers = [];
    private long _frame;
    private double _time;
    private float _passed;
    private Vector3 _subject;
    private Vector3 _eye;
    private bool _isFirst;

    /// <summary>Called before each picture of a camera that has a subject.</summary>
    public void Begin(Vector3 subject, Vector3 eye, double time, long frame)
    {
        _isFirst = frame > _frame + 1;
        (_subject, _eye, _passed, _time, _frame) = (subject, eye, (float)(time - _time), time, frame);
    }

    public void Evict(long oldest)
    {
        foreach (var (renderer, cover) in _covers)
        {
            if (cover.Frame < oldest)
                _covers.Remove(renderer);
        }
    }

    /// <summary>Returns false for a hidden object. <paramref name="fade"/> is the way in which a visible one fades, and
    /// <paramref name="gone"/> the share of it that has dissolved.</summary>
    public bool IsVisible(MeshRenderer renderer, out OcclusionFade fade, out float gone)
    {
        (fade, gone) = (FindFade(renderer), 0);
        if (fade == OcclusionFade.None || !IsSmall(renderer))
            return true;
        // Next to the subject it is drawn completely, too.
        fade = OcclusionFade.None;
        // In the first picture, the shader is compiled for what may dissolve later.
        gone = MathF.Max(Dissolve(renderer), _isFirst ? Unnoticed : 0);
        return gone < 1;
    }

    /// <summary>Returns None for objects that can't hide the subject, which saves a test for each of their pixels. Not in the first
    /// picture, so that the shaders are compiled while the loading screen still covers it, instead of during the battle.</summary>
    private OcclusionFade FindFade(MeshRenderer renderer)
    {
        const float Near = 13;
        const float Aside = 2.2f;
        if (renderer.OcclusionFade == OcclusionFade.None)
            return OcclusionFade.None;
        if (_isFirst || FindCover(renderer) is { Gone: > 0 })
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

    /// <summary>Returns the dissolved share of a small object, 1 while it covers the subject. It reappears only when it is well out of the
    /// way and after a delay, so that it doesn't flicker (hysteresis). Solid objects must cover the subject itself, so that a wall along
    /// which a tank drives stays visible.</summary>
    private float Dissolve(MeshRenderer renderer)
    {
        const double Pause = 0.3;
        var last = FindCover(renderer);
        if (last?.Frame == _frame)
            return last.Value.Gone;
        var isGone = last is { IsHidden: true };
        var isInTheWay = renderer.OcclusionFade == OcclusionFade.Between
            ? IsInTheWay(renderer, isGone ? 2.2f : 1.4f)
            : IsInTheWay(renderer, isGone ? 3.2f : 2) || IsBeforeEye(renderer.Bounds, isGone ? 1.5f : 0);
        var covered = isInTheWay ? _time : last?.Covered ?? double.NegativeInfinity;
        var isHidden = isInTheWay || (isGone && _time - covered <= Pause);
        var goal = isHidden ? 1f : 0;
        // What comes into view in front of the subject isn't shown at all.
        var gone = last is { } before ? Maths.MoveTowards(before.Gone, goal, _passed / FadeTime) : goal;
        _covers[renderer] = new(_frame, covered, isHidden, gone);
        return gone;
    }

    /// <summary>Returns what was found about an object in this or the previous picture.</summary>
    private Cover? FindCover(Renderer renderer) =>
        _covers.TryGetValue(renderer, out var last) && last.Frame >= _frame - 1 ? last : null;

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

    /// <summary>State of a small object: the last frame in which it was near the line to the subject, the last time at which it covered the
    /// subject, whether it is to be hidden, and its dissolved share.</summary>
    private readonly record struct Cover(long Frame, double Covered, bool IsHidden, float Gone);
}
