namespace Duskroll.Engine.Sound;

/// A piece of music as composers write it (content/music): patterns of notes for instruments, put together to
/// sections. A <see cref="Performer"/> plays it.
public sealed class Score
{
    public string Name = "Music";

    /// Quarter notes a minute.
    public float Tempo = 100;

    /// Quarter notes a bar.
    public int Beats = 4;

    /// Whether its end leads over into its beginning; else it dies away.
    public bool Loops = true;

    public float Peak = 0.7f;

    /// Seconds of the hall's echo.
    public float RoomLength = 2.4f;

    public Dictionary<string, Instrument> Instruments = [];

    public Dictionary<string, Pattern> Patterns = [];

    public List<Section> Song = [];

    /// Bars of all sections.
    public int Bars => Song.Sum(s => s.Bars);

    public sealed class Instrument
    {
        public List<SoundDesign.Layer> Layers = [];
        public float Volume = 1;

        /// -1 is left, 1 is right.
        public float Pan;

        /// Whether it comes from both sides, each a little different.
        public bool Wide;

        /// How much of it the hall throws back.
        public float Room = 0.2f;

        /// How much of it comes back three quarters of a beat later, again and again.
        public float Echo;
    }

    /// Notes begin one after the other: "D4:2" is a D that lasts two beats, "D3+A3:4" a chord, "-:1" a rest; "!" behind a
    /// note makes it louder, "," softer. Without a length it has the pattern's step. "x" is for drums. Bars ("|") only help
    /// the eye. A pattern repeats until its section ends.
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
