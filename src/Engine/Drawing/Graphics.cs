namespace Duskroll.Engine.Drawing;

/// <summary>Graphics settings that the game chooses, and what the window reports about the hardware. Level 0 is made for machines without a
/// graphics card.</summary>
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

    /// <summary>Whether frames wait for the display's refresh.</summary>
    public bool VerticalSync { get; set; } = true;

    /// <summary>Maximum frames per second, 0 for no limit. The display's refresh rate and an unfocused window limit them further.</summary>
    public int FrameLimit { get; set; }

    /// <summary>True while the player is idle and nothing needs a smooth picture: software rendering then skips every other
    /// frame.</summary>
    public bool IsAtRest { get; set; }

    /// <summary>The display's refresh rate in hertz.</summary>
    public float DisplayRate { get; set; } = 60;

    /// <summary>Keeps the display from dimming and sleeping.</summary>
    public bool StaysAwake { get; set; }

    /// <summary>The graphics processor's name as the driver gives it; empty without a window.</summary>
    public string Processor { get; set; } = "";

    /// <summary>False in runs without a window.</summary>
    public bool IsSeen => Processor.Length > 0;

    /// <summary>True when the main processor renders, without a graphics card.</summary>
    public bool IsSoftware { get; set; }
}
