using static Duskroll.Engine.Sound.SoundDesign;

namespace Duskroll.Engine.Sound;

/// Makes sound from descriptions. The same description always gives the same samples.
public static class Synthesizer
{
    private const float Seam = 0.08f;

    /// A clip that is computed when it is first played.
    public static AudioClip MakeClip(SoundDesign design)
    {
        var frames = Math.Max(1, (int)(design.Length * AudioClip.DefaultRate));
        return new AudioClip(design.Name, frames, 1, AudioClip.DefaultRate, () => ToShorts(Make(design, frames, AudioClip.DefaultRate)));
    }

    /// Adds a layer to a buffer, from a frame on. The factor shifts its pitch; the note's seconds hold a sustained one.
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

    /// Seconds until a layer is over.
    internal static float LengthOf(Layer layer, float seconds) =>
        layer.Start + (layer.Every * Math.Max(0, layer.Repeat - 1)) + layer.Scatter + layer.Attack + (layer.Sustain ? MathF.Max(layer.Hold, seconds) : layer.Hold) + layer.Decay;

    /// Scales to a peak, first pressed towards fullness.
    internal static void Level(Span<float> buffer, float peak, float press)
    {
        Scale(buffer, 1);
        if (press > 0)
        {
            var drive = 1 + (press * 5);
            foreach (ref var sample in buffer)
                sample = MathF.Tanh(sample * drive);
        }
        Scale(buffer, peak);

        static void Scale(Span<float> buffer, float to)
        {
            var most = 1e-6f;
            foreach (var sample in buffer)
                most = MathF.Max(most, MathF.Abs(sample));
            foreach (ref var sample in buffer)
                sample *= to / most;
        }
    }

    internal static short[] ToShorts(ReadOnlySpan<float> samples)
    {
        var shorts = new short[samples.Length];
        for (var i = 0; i < shorts.Length; i++)
            shorts[i] = (short)Math.Clamp(samples[i] * 32767, -32767, 32767);
        return shorts;
    }

    private static float[] Make(SoundDesign design, int frames, int rate)
    {
        // A loop is made longer, and what is too much is laid over its beginning.
        var extra = design.Loops ? (int)(Seam * rate) : 0;
        var buffer = new float[frames + extra];
        uint seed = 17;
        foreach (var layer in design.Layers)
            Add(buffer, 0, design.Loops ? Fit(layer, design.Length) : layer, rate, seed++, seconds: design.Length);
        if (design.Room > 0)
            AddRoom(buffer, design, rate);
        Level(buffer, design.Peak, design.Press);
        if (design.Loops)
        {
            for (var i = 0; i < extra; i++)
            {
                var part = (float)i / extra;
                buffer[i] = (buffer[i] * MathF.Sqrt(part)) + (buffer[frames + i] * MathF.Sqrt(1 - part));
            }
            Array.Resize(ref buffer, frames);
            Level(buffer, design.Peak, 0);
            return buffer;
        }
        var fade = Math.Min(frames, rate / 50);
        for (var i = 0; i < fade; i++)
            buffer[frames - 1 - i] *= (float)i / fade;
        return buffer;
    }

    /// In a loop every voice lasts and ends a whole number of waves after its start.
    private static Layer Fit(Layer layer, float length)
    {
        var fitted = layer.Copy();
        fitted.Pitch = MathF.Max(1, MathF.Round(layer.Pitch * length)) / length;
        fitted.VibratoRate = MathF.Max(1, MathF.Round(layer.VibratoRate * length)) / length;
        if (layer.Sustain)
            (fitted.Attack, fitted.Hold) = (0, length + 1);
        return fitted;
    }

    private static void AddRoom(Span<float> buffer, SoundDesign design, int rate)
    {
        var room = new SoundRoom(design.RoomLength, rate);
        foreach (ref var sample in buffer)
        {
            var (left, right) = room.Next(sample, sample);
            sample += (left + right) * 0.5f * design.Room;
        }
    }
}
