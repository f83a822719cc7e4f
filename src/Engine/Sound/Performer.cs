/*
 * Turns a score into stereo samples. MakeClip only computes the length and hands over a callback;
 * the private Play does the work. For each instrument it writes the notes into a reused bus, adds
 * the echo, pans the result into the mix and sends a share to the one reverb. Finish then closes
 * the loop or fades the end, sets the level and converts to shorts.
 */
using System.Globalization;

namespace Duskroll.Engine.Sound;

/// <summary>Renders scores to audio clips.</summary>
public static class Performer
{
    /// <summary>Sample rate in Hz; sufficient for music, and a third less than for effects.</summary>
    private const int Rate = 32000;

    /// <summary>
    /// Seconds left for notes and reverb to die away: part of the clip when it doesn't loop,
    /// otherwise rendered beyond its end and folded back.
    /// </summary>
    private const float Tail = 5;

    /// <summary>Creates a clip that is rendered on another thread when it is first played.</summary>
    public static AudioClip MakeClip(Score score)
    {
        // 8 bars of 4 beats at tempo 100 take 19.2 s, or 614400 frames; without a loop, the tail
        // makes it 24.2 s.
        var frames = (int)((score.Bars * score.Beats * 60 / score.Tempo + (score.Loops ? 0 : Tail)) * Rate);
        return new AudioClip(score.Name, frames, 2, Rate, () => Play(score, frames)) { Loops = score.Loops };
    }

    /// <summary>Semitones above A4 (440 Hz); null when the text isn't a note.</summary>
    internal static int? HalfTones(ReadOnlySpan<char> note)
    {
        // Drums play at factor 1, so their layers sound at the pitches they are written with.
        if (note is "x")
            return 0;
        // The index in this text is the number of semitones above C: D is 2, F is 5, B is 11. The
        // gaps stand for the black keys, so a space must be rejected below.
        var step = note.IsEmpty ? -1 : "C D EF G A B".IndexOf(note[0]);
        if (step < 0 || note[0] == ' ' || !int.TryParse(note[^1..], out var octave))
            return null;
        var shift = note.Length < 3 ? 0 : note[1] switch { '#' => 1, 'b' => -1, _ => 0 };
        // A4 gives 9 + 48 - 57 = 0, and Db4 gives 2 - 1 + 48 - 57 = -8.
        return step + shift + (12 * octave) - 57;
    }

    private static short[] Play(Score score, int frames)
    {
        var beat = 60 / score.Tempo;
        var stretch = frames + (score.Loops ? (int)(Tail * Rate) : 0);
        var (left, right) = (new float[stretch], new float[stretch]);
        var (hallLeft, hallRight) = (new float[stretch], new float[stretch]);
        // Shared by all instruments: each buffer of a long piece takes 20 MB.
        var (bus, second) = (new float[stretch], new float[stretch]);
        // Each pass gets its own seed from a constant start, so the two sides of a wide instrument
        // differ without depending on chance.
        var seed = 101u;
        foreach (var (name, instrument) in score.Instruments)
        {
            PlayInstrument(score, name, instrument, bus, beat, seed += 31);
            var other = instrument.Wide ? second : bus;
            // For an instrument that isn't wide, both names refer to one array; without this check
            // it would be rendered twice, and below, echoed twice.
            if (other != bus)
                PlayInstrument(score, name, instrument, other, beat, seed += 31);
            if (instrument.Echo > 0)
            {
                Repeat(bus, (int)(beat * 0.75f * Rate), instrument.Echo);
                if (other != bus)
                    Repeat(other, (int)(beat * 0.5f * Rate), instrument.Echo);
            }
            // Constant-power panning: the squares of both factors add up to 1, so the centre gives
            // 0.71 on each side.
            var (toLeft, toRight) = (MathF.Sqrt((1 - instrument.Pan) / 2), MathF.Sqrt((1 + instrument.Pan) / 2));
            for (var i = 0; i < stretch; i++)
            {
                var (l, r) = (bus[i] * toLeft, other[i] * toRight);
                left[i] += l;
                right[i] += r;
                hallLeft[i] += l * instrument.Room;
                hallRight[i] += r * instrument.Room;
            }
        }
        var hall = new SoundRoom(score.RoomLength, Rate, 1.7f);
        for (var i = 0; i < stretch; i++)
        {
            var (l, r) = hall.Next(hallLeft[i], hallRight[i]);
            left[i] += l;
            right[i] += r;
        }
        return Finish(score, frames, left, right);
    }

    private static void PlayInstrument(Score score, string name, Score.Instrument instrument, float[] bus, float beat, uint seed)
    {
        // The bus still holds the previous instrument, with its echo.
        Array.Clear(bus);
        var voice = new Voice(instrument, seed);
        var bar = 0;
        foreach (var section in score.Song)
        {
            foreach (var pattern in section.Play.Select(p => score.Patterns[p]).Where(p => p.Instrument == name))
                PlayPattern(bus, pattern, voice, bar * score.Beats, section.Bars * score.Beats, beat);
            // Sections in which the instrument is silent count too, which keeps it aligned with
            // the others.
            bar += section.Bars;
        }
    }

    /// <summary>
    /// The start and length of the section are in beats; beat is the duration of one in seconds.
    /// </summary>
    private static void PlayPattern(float[] bus, Score.Pattern pattern, Voice voice, float start, float beats, float beat)
    {
        string[] notes = [.. pattern.Notes.Split([' ', '\n'], StringSplitOptions.RemoveEmptyEntries).Where(n => n != "|")];
        if (notes.Length == 0)
            return;
        var at = 0f;
        // The tolerance absorbs rounding errors of the summed lengths, which could otherwise start
        // one more note at the section's end. The last note may ring beyond it.
        for (var i = 0; at < beats - 0.001f; i++)
        {
            var note = notes[i % notes.Length];
            var (pitches, length) = Read(note, pattern.Step);
            var loud = pattern.Volume * (note.Contains('!') ? 1.35f : note.Contains(',') ? 0.6f : 1);
            foreach (var pitch in pitches.Split('+'))
            {
                // A rest such as "-" isn't a note, so it only advances the time.
                if (HalfTones(pitch.AsSpan().Trim("!,")) is { } halfTones)
                    voice.AddTo(bus, (int)((start + at) * beat * Rate), halfTones, length * beat, loud);
            }
            // The minimum guarantees progress, so that a length of 0 can't keep the loop from
            // ending.
            at += MathF.Max(length, 0.05f);
        }
    }

    private static (string Pitches, float Length) Read(string note, float step)
    {
        // "D3+A3:4" becomes "D3+A3" and 4; in "D4:2!" the mark is trimmed from the number. An
        // unreadable length falls back to the step.
        var colon = note.IndexOf(':');
        return colon < 0
            ? (note, step)
            : (note[..colon], float.TryParse(note.AsSpan(colon + 1).TrimEnd("!,"), CultureInfo.InvariantCulture, out var length)
                ? length
                : step);
    }

    private static void Repeat(float[] bus, int delay, float share)
    {
        // Works in place and reads samples that already contain echoes, so they recur ever more
        // softly: a share of 0.3 gives 0.3, 0.09, 0.027.
        for (var i = delay; i < bus.Length; i++)
            bus[i] += bus[i - delay] * share;
    }

    private static short[] Finish(Score score, int frames, float[] left, float[] right)
    {
        if (score.Loops)
        {
            // The reverb beyond the end is mixed into the beginning, for a seamless loop.
            for (var i = frames; i < left.Length; i++)
            {
                left[i - frames] += left[i];
                right[i - frames] += right[i];
            }
        }
        else
        {
            for (var i = 0; i < Rate; i++)
            {
                // Counts back from the end, so the last sample is 0 and the fade takes one second.
                left[frames - 1 - i] *= (float)i / Rate;
                right[frames - 1 - i] *= (float)i / Rate;
            }
        }
        float[][] sides = [left[..frames], right[..frames]];
        Synthesizer.Level(sides, score.Peak, 0.5f, Rate, score.Loops);
        return Synthesizer.ToShorts(sides, frames);
    }

    /// <summary>Plays the notes of one instrument. Rendered notes are cached, in two variants each so that repetitions sound
    /// natural.</summary>
    private sealed class Voice(Score.Instrument instrument, uint seed)
    {
        private readonly Dictionary<(int, float, int), float[]> _notes = [];
        private int _take;

        public void AddTo(float[] bus, int start, int halfTones, float seconds, float volume)
        {
            // The volume isn't part of the key, as it is applied while mixing; loud and soft notes
            // share a rendering.
            var key = (halfTones, seconds, _take++ % 2);
            if (!_notes.TryGetValue(key, out var note))
                _notes[key] = note = Compute(halfTones, seconds);
            volume *= instrument.Volume;
            for (var i = 0; i < note.Length && start + i < bus.Length; i++)
                bus[start + i] += note[i] * volume;
        }

        private float[] Compute(int halfTones, float seconds)
        {
            var note = new float[(int)(instrument.Layers.Max(l => Synthesizer.LengthOf(l, seconds)) * Rate) + 1];
            // The seed grows with each layer and rendering, which is what makes the two variants
            // differ. Twelve semitones double the factor, and A4 has factor 1.
            foreach (var layer in instrument.Layers)
                Synthesizer.Add(note, 0, layer, Rate, ++seed * 977, MathF.Pow(2, halfTones / 12f), seconds);
            return note;
        }
    }
}
