using Duskroll.Engine.Animation;

namespace Duskroll.Battle.View.Cameras;

/// <summary>A shaking: points by chance, evenly spaced in time, with rest at both ends.</summary>
internal sealed class ShakeCurves
{
    private readonly Curve _x = new();
    private readonly Curve _y = new();
    private double _start;

    public float Length => _x.Length;

    /// <summary>Begins anew: as many points as the count needs, each weaker than the one before by a factor.</summary>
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

    /// <summary>Where the shaking is; false once it is over.</summary>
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
