namespace Duskroll.Engine.Sound;

/// <summary>Reverb: a feedback delay network of four delay lines with damping.</summary>
internal sealed class SoundRoom
{
    private static readonly float[] _seconds = [0.0297f, 0.0371f, 0.0411f, 0.0437f];

    private readonly float[][] _lines;
    private readonly int[] _at = new int[4];
    private readonly float[] _dull = new float[4];
    private readonly float _keep;

    public SoundRoom(float length, int rate, float size)
    {
        _lines = [.. _seconds.Select(s => new float[Math.Max(1, (int)(s * size * rate))])];
        // Feedback for a decay to a thousandth within the reverb time.
        _keep = MathF.Pow(0.001f, 0.039f * size / MathF.Max(0.05f, length));
    }

    /// <summary>Feeds a sample in and returns the reverb's next one for each channel.</summary>
    public (float Left, float Right) Next(float left, float right)
    {
        Span<float> heard = stackalloc float[4];
        var sum = 0f;
        for (var i = 0; i < 4; i++)
        {
            heard[i] = _lines[i][_at[i]];
            sum += heard[i];
        }
        for (var i = 0; i < 4; i++)
        {
            var back = (heard[i] - (sum * 0.5f)) * _keep;
            _dull[i] += (back - _dull[i]) * 0.55f;
            _lines[i][_at[i]] = _dull[i] + (i % 2 == 0 ? left : right);
            _at[i] = (_at[i] + 1) % _lines[i].Length;
        }
        return (heard[0] + heard[2], heard[1] + heard[3]);
    }
}
