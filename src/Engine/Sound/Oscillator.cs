/*
 * Computes a layer sample by sample: AddTo takes a raw waveform value from Next, distorts and
 * filters it, shapes it with attack, hold and decay, and adds it to what the buffer already holds.
 * Phase, noise and stroke count live in the struct and advance with the samples, so a copy would
 * continue on its own.
 */
using static Duskroll.Engine.Sound.SoundDesign;

namespace Duskroll.Engine.Sound;

/// <summary>Generates one voice of a sound layer.</summary>
internal struct Oscillator(Layer layer, int rate, uint seed, float factor, float seconds)
{
    private const int Cylinders = 6;

    /// <summary>
    /// Xorshift would stay at zero forever, so the lowest bit is set; seeds 100 and 101 therefore
    /// give the same noise.
    /// </summary>
    private uint _noise = seed | 1;
    private float _rumble;
    private float _phase;
    private int _turn;
    private float _strength = 1;

    public void AddTo(Span<float> buffer, int start, float volume)
    {
        // A sustained layer holds for at least the note's length; attack and decay come on top.
        var hold = layer.Sustain ? MathF.Max(layer.Hold, seconds) : layer.Hold;
        var length = (int)((layer.Attack + hold + layer.Decay) * rate);
        var (low, high) = (new SoundFilter(layer.Ring), new SoundFilter(0));
        high.Tune(layer.Below, rate);
        var attack = MathF.Max(1, layer.Attack * rate);
        // Per-sample factor that multiplies up to a thousandth over the decay: 0.3 s at 32000 Hz
        // is 9600 factors of about 0.99928.
        var decay = MathF.Pow(0.001f, 1 / MathF.Max(1, layer.Decay * rate));
        var fall = 1f;
        var pitch = layer.Pitch * factor;
        for (var i = 0; i < length && start + i < buffer.Length; i++)
        {
            // Slow modulations are updated every 16 samples.
            if (i % 16 == 0)
            {
                // After Slide seconds, 95% of the way is covered, since 1 - e^-3 is 0.95.
                var slid = 1 - MathF.Exp(-3 * i / (float)rate / MathF.Max(0.001f, layer.Slide));
                // Interpolates by ratio, so that the slide is even in musical intervals: halfway
                // from 440 to 880 is 622 Hz.
                pitch = factor * (layer.PitchEnd > 0 ? layer.Pitch * MathF.Pow(layer.PitchEnd / layer.Pitch, slid) : layer.Pitch);
                if (layer.Vibrato > 0)
                    pitch *= 1 + (layer.Vibrato * MathF.Sin(i * layer.VibratoRate * MathF.Tau / rate));
                low.Tune(layer.AboveEnd > 0 ? layer.Above * MathF.Pow(layer.AboveEnd / layer.Above, slid) : layer.Above, rate);
            }
            var sample = Next(pitch / rate);
            if (layer.Drive > 0)
                sample = MathF.Tanh(sample * (1 + layer.Drive)) / MathF.Sqrt(1 + (layer.Drive * 0.3f));
            if (layer.Above < 20000)
                sample = low.Split(sample).Low;
            if (layer.Below > 20)
                sample = high.Split(sample).High;
            if (i > (layer.Attack + hold) * rate)
                fall *= decay;
            var at = start + i;
            // With a negative start, the early samples are computed but not written, so phase,
            // filters and envelope still advance.
            if (at >= 0)
                buffer[at] += sample * volume * MathF.Min(1, i / attack) * fall;
        }
    }

    private float Next(float step)
    {
        _phase += step;
        if (_phase >= 1)
        {
            _phase -= MathF.Floor(_phase);
            _turn++;
            // Each cylinder has its own loudness, and the pattern is periodic so that the sound can loop.
            _strength = layer.Wave == Wave.Clatter ? 0.5f + (0.5f * Noise()) : 0.72f + (0.28f * MathF.Sin(_turn % Cylinders * 2.4f));
        }
        switch (layer.Wave)
        {
            case Wave.Sine:
                return MathF.Sin(_phase * MathF.Tau);
            case Wave.Triangle:
                return 1 - (4 * MathF.Abs(_phase - 0.5f));
            case Wave.Saw:
                return (2 * _phase) - 1 - Smoothen(_phase, step);
            // The wave jumps up at phase 0 and down at 0.5, so the second correction is shifted by
            // half a cycle.
            case Wave.Square:
                return (_phase < 0.5f ? 1 : -1) + Smoothen(_phase, step) - Smoothen((_phase + 0.5f) % 1, step);
            case Wave.Noise:
                return Noise();
            case Wave.Rumble:
                _rumble += (Noise() - _rumble) * 0.03f;
                return _rumble * 5;
            case Wave.Engine:
                return _strength * MathF.Exp(-_phase * 4.5f) * (MathF.Sin(_phase * MathF.Tau * 3)
                    + (0.6f * MathF.Sin(_phase * MathF.Tau * 8)) + (0.5f * Noise()));
            case Wave.Clatter:
                return _strength * MathF.Exp(-_phase * 14) * Noise();
            default:
                return 0;
        }
    }

    /// <summary>Band-limits the step of a sawtooth or square wave (PolyBLEP), which would alias otherwise.</summary>
    private static float Smoothen(float phase, float step)
    {
        // At phase 0.005 and step 0.01, t is 0.5 and the correction -0.25, which lifts a saw from
        // -0.99 to -0.74.
        if (phase < step)
        {
            var t = phase / step;
            return (2 * t) - (t * t) - 1;
        }
        if (phase > 1 - step)
        {
            var t = (phase - 1) / step;
            return (t * t) + (2 * t) + 1;
        }
        return 0;
    }

    private float Noise()
    {
        _noise ^= _noise << 13;
        _noise ^= _noise >> 17;
        _noise ^= _noise << 5;
        return (int)_noise * (1f / int.MaxValue);
    }
}
