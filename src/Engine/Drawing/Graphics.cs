namespace Duskroll.Engine.Drawing;

/// How much a picture may cost: one of four levels, 0 the cheapest, which is made for machines without a graphics card.
public sealed class Graphics
{
    public const int Levels = 4;

    private int _level = 2;

    /// 0 low, 1 medium, 2 high, 3 ultra; clamped.
    public int Level
    {
        get => _level;
        set => _level = Math.Clamp(value, 0, Levels - 1);
    }

    public string LevelName => Settings.Name;

    public GraphicsSettings Settings => GraphicsSettings.OfLevel(_level);

    /// What the driver calls the graphics processor; empty without a window.
    public string Processor { get; set; } = "";

    /// Whether the processor draws on the main processor's cores, without a card of its own.
    public bool IsSoftware { get; set; }
}
