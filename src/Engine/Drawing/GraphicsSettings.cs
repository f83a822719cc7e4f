namespace Duskroll.Engine.Drawing;

/// What a quality level trades: shadows, particles, resolution and detail.
public sealed record GraphicsSettings(string Name)
{
    private static readonly GraphicsSettings[] _levels =
    [
        new("Low") { ShadowSize = 0, Samples = 0, MostPixels = 1_000_000, Particles = 0.4f, SmallestThing = 0.012f, Effects = false, PerPixelLight = false },
        new("Medium") { ShadowSize = 1024, Samples = 0, MostPixels = 2_100_000, Particles = 0.7f, SmallestThing = 0.006f, Effects = false },
        new("High") { ShadowSize = 2048, Samples = 4, Particles = 1 },
        new("Ultra") { ShadowSize = 4096, Samples = 8, Particles = 1, SmallestThing = 0.001f, SoftShadows = true },
    ];

    /// For things on the interface: lit, but without shadows.
    public static GraphicsSettings Plain { get; } = new("Plain");

    /// The side of the sun's shadow map in texels, 0 for no shadows.
    public int ShadowSize { get; init; }

    /// Whether a shadow's edge is read many times for a soft one.
    public bool SoftShadows { get; init; }

    /// Samples a pixel that smooth the edges of things, 0 for none.
    public int Samples { get; init; }

    /// In a larger window the world is drawn with so many pixels and enlarged; the interface is always sharp.
    public int MostPixels { get; init; } = int.MaxValue;

    /// The share of an effect's particles that is made.
    public float Particles { get; init; } = 1;

    /// Things that would be smaller than this part of the picture's height are left out.
    public float SmallestThing { get; init; } = 0.002f;

    /// Whether cameras apply their blurs.
    public bool Effects { get; init; } = true;

    /// Light computed for each pixel, else for each vertex.
    public bool PerPixelLight { get; init; } = true;

    internal static GraphicsSettings OfLevel(int level) => _levels[level];
}
