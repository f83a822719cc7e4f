namespace Duskroll.Engine.Drawing;

/// <summary>What a quality level trades: shadows, particles, resolution and detail.</summary>
public sealed record GraphicsSettings(string Name)
{
    private static readonly GraphicsSettings[] _levels =
    [
        new("Low")
        {
            ShadowSize = 0, Samples = 0, MostPixels = 1_000_000, Particles = 0.4f, SmallestThing = 0.012f, LargestFlaw = 1.5f,
            Effects = false, PerPixelLight = false,
        },
        new("Medium")
        {
            ShadowSize = 1024, Samples = 0, MostPixels = 2_100_000, Particles = 0.7f, SmallestThing = 0.006f, LargestFlaw = 1.5f,
            Effects = false,
        },
        new("High") { ShadowSize = 2048, Samples = 4, Particles = 1 },
        new("Ultra") { ShadowSize = 4096, Samples = 8, Particles = 1, SmallestThing = 0.001f, LargestFlaw = 0.5f, SoftShadows = true },
    ];

    /// <summary>For things on the interface: lit, but without shadows.</summary>
    public static GraphicsSettings Plain { get; } = new("Plain");

    /// <summary>The side of the sun's shadow map in texels, 0 for no shadows.</summary>
    public int ShadowSize { get; init; }

    /// <summary>Whether a shadow's edge is read many times for a soft one.</summary>
    public bool SoftShadows { get; init; }

    /// <summary>Samples a pixel that smooth the edges of things, 0 for none.</summary>
    public int Samples { get; init; }

    /// <summary>In a larger window the world is drawn with so many pixels and enlarged; the interface is always sharp.</summary>
    public int MostPixels { get; init; } = int.MaxValue;

    /// <summary>The share of an effect's particles that is made.</summary>
    public float Particles { get; init; } = 1;

    /// <summary>Things that would be smaller than this part of the picture's height are left out.</summary>
    public float SmallestThing { get; init; } = 0.002f;

    /// <summary>From afar, things may be off their true shape by so many pixels.</summary>
    public float LargestFlaw { get; init; } = 1;

    /// <summary>Whether cameras apply their blurs.</summary>
    public bool Effects { get; init; } = true;

    /// <summary>Light computed for each pixel, else for each vertex.</summary>
    public bool PerPixelLight { get; init; } = true;

    internal static GraphicsSettings OfLevel(int level) => _levels[level];
}
