using static Duskroll.Engine.Sound.SoundDesign;

namespace Duskroll.Engine.Sound;

/// <summary>Generates sounds from <see cref="SoundDesign"/>s, deterministically.</summary>
public static class Synthesizer
{
    private const float Seam = 0.08f;

    /// <summary>Creates a clip that is computed when it is first played.</summary>
    public static AudioClip MakeClip(SoundDesign design)
    {
        var takes = new AudioClip[Math.Max(1, design.Takes)];
        for (var i = takes.Length - 1; i > 0; i--)
            takes[i] = MakeTake(design, i);
        return takes[0] = MakeTake(design, 0, takes);
    }

    /// <summary>Mixes a layer into a buffer. <paramref name="factor"/> multiplies its pitch; <paramref name="seconds"/> is the length of a
    /// sustained note.</summary>
    internal static void Add(Span<float> buffer, int start, Layer layer, int rate, uint seed, float factor = 1, float seconds = 0)
    {
        var random = new RandomSource(seed);
        for (var i = 0; i < Math.Max(1, layer.Repeat); i++)
        {
            var time = layer.Start + (i * layer.Every) + (layer.Scatter * random.Value);
            var pitch = factor * MathF.Pow(2, i * layer.Step / 12);
            var loud = layer.Volume * MathF.Pow(1 - layer.Fade, i);
            var from = start + (int)(time * rate);
            if (layer.Detune > 0)
            {
                new Oscillator(layer, rate, random.Next(), pitch * (1 + layer.Detune), seconds).AddTo(buffer, from, loud * 0.6f);
                new Oscillator(layer, rate, random.Next(), pitch * (1 - layer.Detune), seconds).AddTo(buffer, from, loud * 0.6f);
            }
            else
            {
                new Oscillator(layer, rate, random.Next(), pitch, seconds).AddTo(buffer, from, loud);
            }
        }
    }

    /// <summary>Duration of a layer in seconds. <paramref name="seconds"/> is the length of a sustained note.</summary>
    internal static float LengthOf(Layer layer, float seconds) =>
        layer.Start + (layer.Every * Math.Max(0, layer.Repeat - 1)) + layer.Scatter + layer.Attack
            + (layer.Sustain ? MathF.Max(layer.Hold, seconds) : layer.Hold) + layer.Decay;

    /// <summary>Compresses and normalises all channels to a peak level. For loops, the compressor starts in the state that it has at the
    /// end.</summary>
    internal static void Level(float[][] sides, float peak, float press, int rate, bool loops = false)
    {
        Scale(sides, 1);
        if (press > 0)
        {
            foreach (var side in sides)
                Press(side, 1 + (press * 5), rate, loops);
        }
        Scale(sides, peak);

        static void Scale(float[][] sides, float to)
        {
            var most = sides.Max(side => side.Max(MathF.Abs));
            foreach (var side in sides)
            {
                foreach (ref var sample in side.AsSpan())
                    sample *= to / MathF.Max(most, 1e-6f);
            }
        }
    }

    /// <summary>Interleaves the channels as 16-bit samples.</summary>
    internal static short[] ToShorts(float[][] sides, int frames)
    {
        var shorts = new short[frames * sides.Length];
        for (var i = 0; i < shorts.Length; i++)
            shorts[i] = (short)Math.Clamp(sides[i % sides.Length][i / sides.Length] * 32767, -32767, 32767);
        return shorts;
    }

    /// <summary>Compresses low and high frequencies separately, so that the bass doesn't drown out the crack of a gun.</summary>
    private static void Press(Span<float> side, float drive, int rate, bool loops)
    {
        var split = new SoundFilter(0);
        split.Tune(250, rate);
        if (loops)
        {
            foreach (var sample in side[^Math.Min(side.Length, rate / 10)..])
                split.Split(sample);
        }
        foreach (ref var sample in side)
        {
            var low = split.Split(sample).Low;
            sample = MathF.Tanh(low * drive) + MathF.Tanh((sample - low) * drive);
        }
    }

    private static AudioClip MakeTake(SoundDesign design, int take, AudioClip[]? all = null)
    {
        var frames = Math.Max(1, (int)(design.Length * AudioClip.DefaultRate));
        var sides = design.Layers.Exists(layer => layer.Wide) ? 2 : 1;
        return new AudioClip(design.Name, frames, sides, AudioClip.DefaultRate, () => Make(design, frames, sides, take), all)
        {
            Loops = design.Loops,
        };
    }

    private static short[] Make(SoundDesign design, int frames, int count, int take)
    {
        const int Rate = AudioClip.DefaultRate;
        // Loops are rendered longer than they are; the excess is crossfaded into the beginning.
        var extra = design.Loops ? (int)(Seam * Rate) : 0;
        float[][] sides = [.. Enumerable.Range(0, count).Select(_ => new float[frames + extra])];
        for (var i = 0; i < design.Layers.Count; i++)
        {
            var layer = design.Loops ? Fit(design.Layers[i], design.Length)
                : take > 0 ? Vary(design.Layers[i], (uint)((take * 131) + i))
                : design.Layers[i];
            for (var side = 0; side < count; side++)
                Add(sides[side], 0, layer, Rate, (uint)(17 + i + (take * 1009) + (layer.Wide ? side * 5003 : 0)), seconds: design.Length);
        }
        if (design.Room > 0)
            AddRoom(sides, design, Rate);
        Level(sides, design.Peak, design.Press, Rate);
        if (design.Loops)
        {
            foreach (var side in sides)
                Close(side, frames);
            Level(sides, design.Peak, 0, Rate);
        }
        else
        {
            var fade = Math.Min(frames, Rate / 50);
            foreach (var side in sides)
            {
                for (var i = 0; i < fade; i++)
                    side[frames - 1 - i] *= (float)i / fade;
            }
        }
        return ToShorts(sides, frames);
    }

    /// <summary>Crossfades the samples after the loop's end into its beginning. The more the two correlate, the lower the gain, so that the
    /// volume stays constant.</summary>
    private static void Close(Span<float> side, int frames)
    {
        var end = side[frames..];
        var begin = side[..end.Length];
        var likeness = Likeness(begin, end);
        for (var i = 0; i < end.Length; i++)
        {
            var part = (float)i / end.Length;
            var (a, b) = (MathF.Sqrt(part), MathF.Sqrt(1 - part));
            begin[i] = ((begin[i] * a) + (end[i] * b)) / MathF.Sqrt(1 + (2 * a * b * likeness));
        }
        end.Clear();
    }

    /// <summary>Correlation of two signals: 1 for the same waveform at any volume, 0 for unrelated ones.</summary>
    private static float Likeness(ReadOnlySpan<float> one, ReadOnlySpan<float> other)
    {
        var (both, ones, others) = (0f, 1e-9f, 1e-9f);
        for (var i = 0; i < one.Length; i++)
        {
            both += one[i] * other[i];
            ones += one[i] * one[i];
            others += other[i] * other[i];
        }
        return Math.Clamp(both / MathF.Sqrt(ones * others), -0.5f, 1);
    }

    /// <summary>Adjusts a layer for a seamless loop: its waves, vibrato and detuning complete whole cycles within the loop's
    /// length.</summary>
    private static Layer Fit(Layer layer, float length)
    {
        var fitted = layer.Copy();
        fitted.Pitch = MathF.Max(1, MathF.Round(layer.Pitch * length)) / length;
        fitted.VibratoRate = MathF.Max(1, MathF.Round(layer.VibratoRate * length)) / length;
        if (layer.Detune > 0)
            fitted.Detune = MathF.Max(1, MathF.Round(layer.Detune * fitted.Pitch * length)) / (fitted.Pitch * length);
        if (layer.Sustain)
            (fitted.Attack, fitted.Hold) = (0, length + 1);
        return fitted;
    }

    /// <summary>Returns the layer with random changes of pitch, volume and decay, so that a repeated sound isn't always the same.</summary>
    private static Layer Vary(Layer layer, uint seed)
    {
        var random = new RandomSource(seed);
        var varied = layer.Copy();
        var factor = 0.96f + (0.08f * random.Value);
        (varied.Pitch, varied.PitchEnd) = (layer.Pitch * factor, layer.PitchEnd * factor);
        varied.Volume = layer.Volume * (0.55f + (0.7f * random.Value));
        varied.Decay = layer.Decay * (0.8f + (0.4f * random.Value));
        return varied;
    }

    private static void AddRoom(float[][] sides, SoundDesign design, int rate)
    {
        var room = new SoundRoom(design.RoomLength, rate, design.RoomSize);
        var (one, other) = (sides[0], sides[^1]);
        for (var i = 0; i < one.Length; i++)
        {
            var (left, right) = room.Next(one[i], other[i]);
            if (one == other)
                left = right = (left + right) * 0.5f;
            else
                other[i] += right * design.Room;
            one[i] += left * design.Room;
        }
    }
}
