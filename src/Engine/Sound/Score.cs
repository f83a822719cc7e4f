namespace Duskroll.Engine.Sound;

/// <summary>A piece of music (content/music): note patterns for instruments, arranged in sections. Rendered by
/// <see cref="Performer"/>.</summary>
public sealed class Score
{
    public string Name = "Music";

    /// <summary>Quarter notes per minute.</summary>
    public float Tempo = 100;

    /// <summary>Quarter notes per bar.</summary>
    public int Beats = 4;

    /// <summary>Whether the music loops; otherwise it fades away at the end.</summary>
    public bool Loops = true;

    public float Peak = 0.7f;

    /// <summary>Reverb time in seconds.</summary>
    public float RoomLength = 2.4f;

    public Dictionary<string, Instrument> Instruments = [];

    public Dictionary<string, Pattern> Patterns = [];

    public List<Section> Song = [];

    /// <summary>Length in bars.</summary>
    public int Bars => Song.Sum(s => s.Bars);

    public sealed class Instrument
    {
        public List<SoundDesign.Layer> Layers = [];
        public float Volume = 1;

        /// <summary>Panning from -1 (left) to 1 (right).</summary>
        public float Pan;

        /// <summary>Whether the left and right channel differ slightly, for a wide stereo sound.</summary>
        public bool Wide;

        /// <summary>Share of the sound that goes to the reverb.</summary>
        public float Room = 0.2f;

        /// <summary>Volume of the delay effect, which repeats every three quarters of a beat; on the right of a wide instrument, every
        /// half.</summary>
        public float Echo;
    }

    /// <summary>Consecutive notes: "D4:2" is a D of two beats, "D3+A3:4" a chord, "-:1" a rest; "!" after a note makes it louder, ","
    /// softer. Notes without a length last one <c>Step</c>; "x" is for drums; bar lines ("|") are ignored. The pattern repeats until its
    /// section ends.</summary>
    public sealed class Pattern
    {
        public string Instrument = "";
        public float Step = 1;
        public string Notes = "";
        public float Volume = 1;
    }

    public sealed class Section
    {
        public int Bars = 8;
        public List<string> Play = [];
    }
}
