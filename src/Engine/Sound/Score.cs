namespace Duskroll.Engine.Sound;

/// <summary>A piece of music as composers write it (content/music): patterns of notes for instruments, put together to
/// sections. A <see cref="Performer"/> plays it.</summary>
public sealed class Score
{
    public string Name = "Music";

    /// <summary>Quarter notes a minute.</summary>
    public float Tempo = 100;

    /// <summary>Quarter notes a bar.</summary>
    public int Beats = 4;

    /// <summary>Whether its end leads over into its beginning; else it dies away.</summary>
    public bool Loops = true;

    public float Peak = 0.7f;

    /// <summary>Seconds of the hall's echo.</summary>
    public float RoomLength = 2.4f;

    public Dictionary<string, Instrument> Instruments = [];

    public Dictionary<string, Pattern> Patterns = [];

    public List<Section> Song = [];

    /// <summary>Bars of all sections.</summary>
    public int Bars => Song.Sum(s => s.Bars);

    public sealed class Instrument
    {
        public List<SoundDesign.Layer> Layers = [];
        public float Volume = 1;

        /// <summary>-1 is left, 1 is right.</summary>
        public float Pan;

        /// <summary>Whether it comes from both sides, each a little different.</summary>
        public bool Wide;

        /// <summary>How much of it the hall throws back.</summary>
        public float Room = 0.2f;

        /// <summary>How much of it comes back three quarters of a beat later, again and again.</summary>
        public float Echo;
    }

    /// <summary>Notes begin one after the other: "D4:2" is a D that lasts two beats, "D3+A3:4" a chord, "-:1" a rest; "!" behind a
    /// note makes it louder, "," softer. Without a length it has the pattern's step. "x" is for drums. Bars ("|") only help
    /// the eye. A pattern repeats until its section ends.</summary>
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
