namespace Duskroll.Engine.Sound;

/// <summary>A sound as designers write it (content/sounds): layers that a <see cref="Synthesizer"/> makes and adds up.</summary>
public sealed class SoundDesign
{
    public string Name = "Sound";

    /// <summary>Seconds, the room's echo included.</summary>
    public float Length = 0.5f;

    /// <summary>Whether it is made to be played round and round without a seam.</summary>
    public bool Loops;

    /// <summary>The loudest moment, 0 to 1. What is heard often is quieter.</summary>
    public float Peak = 0.8f;

    /// <summary>How much it bends towards fullness: 0 leaves it clean, 1 presses it hard.</summary>
    public float Press;

    /// <summary>The share of echo from the place around: 0 to 0.6.</summary>
    public float Room;

    /// <summary>Seconds until that echo has died away.</summary>
    public float RoomLength = 0.8f;

    /// <summary>How far away its walls are: 1 for a shed, 6 for a field between hills.</summary>
    public float RoomSize = 1;

    /// <summary>How many recordings there are of it. They are played in turn: what is heard often tires when it never changes.</summary>
    public int Takes = 1;

    public List<Layer> Layers = [];

    public enum Wave
    {
        Sine,
        Triangle,
        Saw,
        Square,
        /// <summary>Hiss with all frequencies alike.</summary>
        Noise,
        /// <summary>Noise from which the high is taken: wind, rumble.</summary>
        Rumble,
        /// <summary>The beats of an engine, one for each turn of the pitch; no two cylinders sound alike.</summary>
        Engine,
        /// <summary>Links of a track that strike, a little unevenly.</summary>
        Clatter,
    }

    /// <summary>One voice: a wave with a pitch, a loudness over time and a filter.</summary>
    public sealed class Layer
    {
        public Wave Wave;

        /// <summary>0 to 1.</summary>
        public float Volume = 1;

        /// <summary>Seconds after the sound's start.</summary>
        public float Start;

        /// <summary>Seconds in which it comes up, stays, and then dies away to a thousandth.</summary>
        public float Attack = 0.002f;
        public float Hold;
        public float Decay = 0.3f;

        /// <summary>Hertz. In an instrument 440 stands for the note that is played, 880 for its octave.</summary>
        public float Pitch = 440;

        /// <summary>The pitch that it slides to, 0 for none, and how many seconds most of the way takes.</summary>
        public float PitchEnd;
        public float Slide = 0.1f;

        /// <summary>How far the pitch swings, as a part of it, and how often a second.</summary>
        public float Vibrato;
        public float VibratoRate = 5;

        /// <summary>How far apart two such voices are tuned, as a part of the pitch; 0 for a single voice.</summary>
        public float Detune;

        /// <summary>What is above this many hertz is taken away; where that moves to within the slide, and how much the edge
        /// rings.</summary>
        public float Above = 20000;
        public float AboveEnd;
        public float Ring;

        /// <summary>What is below this many hertz is taken away.</summary>
        public float Below = 20;

        /// <summary>Bends the wave: 0 leaves it, 5 roars.</summary>
        public float Drive;

        /// <summary>How often it sounds, after how many seconds again, and by how many half-tones it rises each time.</summary>
        public int Repeat = 1;
        public float Every = 0.1f;
        public float Step;

        /// <summary>How much each repetition is quieter, and its time uncertain in seconds.</summary>
        public float Fade;
        public float Scatter;

        /// <summary>Whether it stays as long as the note, or as the loop.</summary>
        public bool Sustain;

        /// <summary>Whether it comes from both sides, each a little different.</summary>
        public bool Wide;

        internal Layer Copy() => (Layer)MemberwiseClone();
    }
}
