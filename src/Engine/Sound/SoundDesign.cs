namespace Duskroll.Engine.Sound;

/// A sound as designers write it (content/sounds): layers that a <see cref="Synthesizer"/> makes and adds up.
public sealed class SoundDesign
{
    public string Name = "Sound";

    /// Seconds, the room's echo included.
    public float Length = 0.5f;

    /// Whether it is made to be played round and round without a seam.
    public bool Loops;

    /// The loudest moment, 0 to 1. What is heard often is quieter.
    public float Peak = 0.8f;

    /// How much it bends towards fullness: 0 leaves it clean, 1 presses it hard.
    public float Press;

    /// The share of echo from the place around: 0 to 0.6.
    public float Room;

    /// Seconds until that echo has died away.
    public float RoomLength = 0.8f;

    /// How far away its walls are: 1 for a shed, 6 for a field between hills.
    public float RoomSize = 1;

    /// How many recordings there are of it. They are played in turn: what is heard often tires when it never changes.
    public int Takes = 1;

    public List<Layer> Layers = [];

    public enum Wave
    {
        Sine,
        Triangle,
        Saw,
        Square,
        /// Hiss with all frequencies alike.
        Noise,
        /// Noise from which the high is taken: wind, rumble.
        Rumble,
        /// The beats of an engine, one for each turn of the pitch; no two cylinders sound alike.
        Engine,
        /// Links of a track that strike, a little unevenly.
        Clatter,
    }

    /// One voice: a wave with a pitch, a loudness over time and a filter.
    public sealed class Layer
    {
        public Wave Wave;

        /// 0 to 1.
        public float Volume = 1;

        /// Seconds after the sound's start.
        public float Start;

        /// Seconds in which it comes up, stays, and then dies away to a thousandth.
        public float Attack = 0.002f;
        public float Hold;
        public float Decay = 0.3f;

        /// Hertz. In an instrument 440 stands for the note that is played, 880 for its octave.
        public float Pitch = 440;

        /// The pitch that it slides to, 0 for none, and how many seconds most of the way takes.
        public float PitchEnd;
        public float Slide = 0.1f;

        /// How far the pitch swings, as a part of it, and how often a second.
        public float Vibrato;
        public float VibratoRate = 5;

        /// How far apart two such voices are tuned, as a part of the pitch; 0 for a single voice.
        public float Detune;

        /// What is above this many hertz is taken away; where that moves to within the slide, and how much the edge rings.
        public float Above = 20000;
        public float AboveEnd;
        public float Ring;

        /// What is below this many hertz is taken away.
        public float Below = 20;

        /// Bends the wave: 0 leaves it, 5 roars.
        public float Drive;

        /// How often it sounds, after how many seconds again, and by how many half-tones it rises each time.
        public int Repeat = 1;
        public float Every = 0.1f;
        public float Step;

        /// How much each repetition is quieter, and its time uncertain in seconds.
        public float Fade;
        public float Scatter;

        /// Whether it stays as long as the note, or as the loop.
        public bool Sustain;

        /// Whether it comes from both sides, each a little different.
        public bool Wide;

        internal Layer Copy() => (Layer)MemberwiseClone();
    }
}
