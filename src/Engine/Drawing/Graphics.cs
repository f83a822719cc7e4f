namespace Duskroll.Engine.Drawing;

/// <summary>What the game asks of the window and its drawing, and what these tell about the machine. How much a picture may cost is
/// one of four levels; 0 is made for machines without a graphics card.</summary>
public sealed class Graphics
{
    public const int Levels = 4;

    private int _level = 2;

    /// <summary>0 low, 1 medium, 2 high, 3 ultra; clamped.</summary>
    public int Level
    {
        get => _level;
        set => _level = Math.Clamp(value, 0, Levels - 1);
    }

    public string LevelName => Settings.Name;

    public GraphicsSettings Settings => GraphicsSettings.OfLevel(_level);

    public bool FullScreen { get; set; }

    /// <summary>Whether a frame waits for the display.</summary>
    public bool VerticalSync { get; set; } = true;

    /// <summary>The most frames a second; the display and other windows may allow fewer. 0 for as many as there can be, whoever
    /// looks.</summary>
    public int FrameLimit { get; set; }

    /// <summary>Whether nobody minds a late frame until somebody touches anything. Where the main processor draws, half of them do
    /// then.</summary>
    public bool IsAtRest { get; set; }

    /// <summary>How many frames a second the display shows.</summary>
    public float DisplayRate { get; set; } = 60;

    /// <summary>Keeps the display from dimming and sleeping while the game runs.</summary>
    public bool StaysAwake { get; set; }

    /// <summary>What the driver calls the graphics processor; empty without a window.</summary>
    public string Processor { get; set; } = "";

    /// <summary>Whether there is a window in which all this is seen.</summary>
    public bool IsSeen => Processor.Length > 0;

    /// <summary>Whether the main processor draws, without a graphics card.</summary>
    public bool IsSoftware { get; set; }
}
