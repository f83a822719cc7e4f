using Duskroll.Engine.Animation;

namespace Duskroll.Battle.View.Cameras;

/// <summary>A camera shake along random points, evenly spaced in time, that starts and ends at rest.</summary>
internal sealed class ShakeCurves
{
    private readonly Curve _x = new();
    private readonly Curve _y = new();
    private double _start;

    public float Length => _x.Length;

    /// <summary>Starts a new shake. Each point is weaker than the previous one by the factor <paramref name="fading"/>.</summary>
    public void Begin(Host host, float step, float force, float count, float fading)
    {
        _start = host.Clock.Time;
        _x.Keys.Clear();
        _y.Keys.Clear();
        Add(0, Vector2.Zero);
        var keys = 0;
        for (; keys < count; force *= fading)
            Add(++keys * step, host.Random.InsideCircle(force));
        Add((keys + 1) * step, Vector2.Zero);
    }

    /// <summary>Gets the current offset; returns false when the shake is over.</summary>
    public bool Read(Host host, out Vector3 offset)
    {
        var time = (float)(host.Clock.Time - _start);
        offset = new Vector3(_x.At(time), _y.At(time), 0);
        return time <= Length;
    }

    private void Add(float time, Vector2 value)
    {
        _x.Keys.Add(new Curve.Key(time, value.X));
        _y.Keys.Add(new Curve.Key(time, value.Y));
    }
}
