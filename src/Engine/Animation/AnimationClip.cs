namespace Duskroll.Engine.Animation;

/// <summary>An animation: curves that set properties, and calls at given times. Each clip is created for the objects that it animates:
/// <code>new AnimationClip("Open") { { Curve.Ease(0, 1, 0.2f), x => panel.Alpha = x }, { 0.1f, PlayClick } }</code></summary>
public sealed class AnimationClip(string name) : System.Collections.IEnumerable
{
    private readonly List<(Curve Curve, Action<float> Set)> _tracks = [];
    private readonly List<(float Time, Action Call)> _calls = [];

    public string Name { get; } = name;

    public bool Loops { get; init; }

    /// <summary>Duration in seconds; by default the end of the longest curve or last call.</summary>
    public float Length { get; set; }

    public void Add(Curve curve, Action<float> set)
    {
        _tracks.Add((curve, set));
        Length = MathF.Max(Length, curve.Length);
    }

    /// <summary>Adds a call that is made each time the clip passes this time.</summary>
    public void Add(float time, Action call)
    {
        _calls.Add((time, call));
        Length = MathF.Max(Length, time);
    }

    /// <summary>Sets all animated properties to their values at a time.</summary>
    public void Apply(float time)
    {
        time = Wrap(time);
        foreach (var (curve, set) in _tracks)
            set(curve.At(time));
    }

    System.Collections.IEnumerator System.Collections.IEnumerable.GetEnumerator() => _tracks.GetEnumerator();

    /// <summary>Makes the calls from <paramref name="from"/> (inclusive) to <paramref name="to"/> (exclusive, except at the clip's
    /// end).</summary>
    internal void Call(float from, float to)
    {
        for (var i = 0; i < _calls.Count; i++)
        {
            var (time, call) = _calls[i];
            if (!Loops || Length <= 0)
            {
                if (time >= from && (time < to || (time == to && time >= Length)))
                    call();
                continue;
            }
            for (var round = MathF.Floor(from / Length); (round * Length) + time < to; round++)
            {
                if ((round * Length) + time >= from)
                    call();
            }
        }
    }

    private float Wrap(float time) => Loops && Length > 0 ? Maths.Repeat(time, Length) : MathF.Min(time, Length);
}
