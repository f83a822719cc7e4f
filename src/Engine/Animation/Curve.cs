using Duskroll.Engine.Assets;

namespace Duskroll.Engine.Animation;

/// <summary>A curve of cubic segments between keys. <see cref="Repeat"/> defines its value before the first and after the last
/// key.</summary>
public sealed class Curve
{
    /// <summary>Sorted by time.</summary>
    public List<Key> Keys = [];

    public RepeatMode Repeat;

    public enum RepeatMode { Hold, Loop, PingPong }

    /// <summary>How the asset store loads curves; a missing one rises from 0 to 1 in a second.</summary>
    public static AssetKind<Curve> Kind { get; } = new()
    {
        Folder = "curves/",
        Endings = [".json"],
        Load = static (_, file) => Json.Read<Curve>(Json.Parse(file)),
        StandIn = static () => Linear((0, 0), (1, 1)),
        LoadsApart = true,
    };

    /// <summary>Time of the last key.</summary>
    public float Length => Keys.Count > 0 ? Keys[^1].Time : 0;

    public static Curve Constant(float value) => new() { Keys = { new Key(0, value) } };

    /// <summary>Straight lines between points.</summary>
    public static Curve Linear(params ReadOnlySpan<(float Time, float Value)> points)
    {
        var curve = new Curve();
        for (var i = 0; i < points.Length; i++)
        {
            var before = i > 0 ? Slope(points[i - 1], points[i]) : 0;
            var after = i + 1 < points.Length ? Slope(points[i], points[i + 1]) : 0;
            curve.Keys.Add(new Key(points[i].Time, points[i].Value) { In = before, Out = after });
        }
        return curve;
    }

    /// <summary>A smooth curve through points that doesn't overshoot them.</summary>
    public static Curve Smooth(params ReadOnlySpan<(float Time, float Value)> points)
    {
        var curve = new Curve();
        for (var i = 0; i < points.Length; i++)
        {
            var slope = 0f;
            if (i > 0 && i + 1 < points.Length)
            {
                var (before, after) = (Slope(points[i - 1], points[i]), Slope(points[i], points[i + 1]));
                slope = before * after <= 0 ? 0 : 2 * before * after / (before + after);
            }
            curve.Keys.Add(new Key(points[i].Time, points[i].Value) { In = slope, Out = slope });
        }
        return curve;
    }

    /// <summary>Eases in and out.</summary>
    public static Curve Ease(float from, float to, float seconds) => Smooth((0, from), (seconds, to));

    public float At(float time)
    {
        if (Keys.Count == 0)
            return 0;
        var (first, length) = (Keys[0].Time, Length - Keys[0].Time);
        if (length > 0 && (time < first || time > Length))
        {
            time = Repeat switch
            {
                RepeatMode.Loop => first + Maths.Repeat(time - first, length),
                RepeatMode.PingPong => first + length - MathF.Abs(Maths.Repeat(time - first, 2 * length) - length),
                _ => time,
            };
        }
        if (!(time > first))
            return Keys[0].Value;
        if (time >= Length)
            return Keys[^1].Value;
        var (low, high) = (0, Keys.Count - 1);
        while (high - low > 1)
        {
            var middle = (low + high) / 2;
            if (Keys[middle].Time <= time)
                low = middle;
            else
                high = middle;
        }
        return Between(Keys[low], Keys[high], time);
    }

    private static float Slope((float Time, float Value) a, (float Time, float Value) b) =>
        b.Time > a.Time ? (b.Value - a.Value) / (b.Time - a.Time) : 0;

    private static float Between(Key a, Key b, float time)
    {
        var span = b.Time - a.Time;
        if (span <= 0 || float.IsInfinity(a.Out) || float.IsInfinity(b.In))
            return a.Value;
        var t = (time - a.Time) / span;
        var (t2, t3) = (t * t, t * t * t);
        return (((2 * t3) - (3 * t2) + 1) * a.Value) + ((t3 - (2 * t2) + t) * span * a.Out)
            + (((3 * t2) - (2 * t3)) * b.Value) + ((t3 - t2) * span * b.In);
    }

    /// <summary><c>In</c> and <c>Out</c> are the slopes before and after the key, in value per second; infinity makes a step.</summary>
    public struct Key(float time, float value)
    {
        public float Time = time;
        public float Value = value;
        public float In;
        public float Out;
    }
}
