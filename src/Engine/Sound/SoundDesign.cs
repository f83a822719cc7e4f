namespace Duskroll.Engine.Sound;

/// <summary>A sound effect (content/sounds): layers that <see cref="Synthesizer"/> generates and mixes.</summary>
public sealed class SoundDesign
{
    public string Name = "Sound";

    /// <summary>Duration in seconds, including reverb.</summary>
    public float Length = 0.5f;

    /// <summary>Whether the sound loops seamlessly.</summary>
    public bool Loops;

    /// <summary>Peak level, 0 to 1. Frequent sounds should be quieter.</summary>
    public float Peak = 0.8f;

    /// <summary>Amount of compression, 0 to 1.</summary>
    public float Press;

    /// <summary>Share of reverb, 0 to 0.6.</summary>
    public float Room;

    /// <summary>Reverb time in seconds.</summary>
    public float RoomLength = 0.8f;

    /// <summary>Size of the reverb's space: 1 for a shed, 6 for a field between hills.</summary>
    public float RoomSize = 1;

    /// <summary>Number of variants, which are played in turn so that frequent sounds don't tire.</summary>
    public int Takes = 1;

    public List<Layer> Layers = [];

    public enum Wave
    {
        Sine,
        Triangle,
        Saw,
        Square,
        /// <summary>White noise.</summary>
        Noise,
        /// <summary>Low-pass noise, for wind and rumble.</summary>
        Rumble,
        /// <summary>Engine strokes, one per cycle, with a different loudness for each cylinder.</summary>
        Engine,
        /// <summary>Irregular strokes, like the links of a track.</summary>
        Clatter,
    }

    /// <summary>One sound generator: a waveform with pitch, envelope and filters.</summary>
    public sealed class Layer
    {
        public Wave Wave;

        /// <summary>0 to 1.</summary>
        public float Volume = 1;

        /// <summary>Delay after the start of the sound, in seconds.</summary>
        public float Start;

        /// <summary>Envelope in seconds: time to reach full volume, to hold it, and to decay to a thousandth.</summary>
        public float Attack = 0.002f;
        public float Hold;
        public float Decay = 0.3f;

        /// <summary>Frequency in Hz. For instruments it is relative: 440 is the note that is played, 880 its octave.</summary>
        public float Pitch = 440;

        /// <summary>Frequency that the pitch slides to (0 for none), and the duration of most of the slide in seconds.</summary>
        public float PitchEnd;
        public float Slide = 0.1f;

        /// <summary>Vibrato depth relative to the pitch, and its frequency in Hz.</summary>
        public float Vibrato;
        public float VibratoRate = 5;

        /// <summary>Difference between two simultaneous voices relative to the pitch; 0 for a single voice.</summary>
        public float Detune;

        /// <summary>Low-pass filter: cutoff in Hz, the cutoff at the end of the slide, and resonance.</summary>
        public float Above = 20000;
        public float AboveEnd;
        public float Ring;

        /// <summary>High-pass cutoff in Hz.</summary>
        public float Below = 20;

        /// <summary>Distortion: 0 for none, 5 for a roar.</summary>
        public float Drive;

        /// <summary>Number of repetitions, their interval in seconds, and the rise of each in semitones.</summary>
        public int Repeat = 1;
        public float Every = 0.1f;
        public float Step;

        /// <summary>Volume loss of each repetition, and random variation of its time in seconds.</summary>
        public float Fade;
        public float Scatter;

        /// <summary>Whether the layer lasts as long as the note or loop.</summary>
        public bool Sustain;

        /// <summary>Whether the left and right channel differ slightly, for a wide stereo sound.</summary>
        public bool Wide;

        internal Layer Copy() => (Layer)MemberwiseClone();
    }
}
