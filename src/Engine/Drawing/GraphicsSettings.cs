namespace Duskroll.Engine.Drawing;

/// What a quality level trades: shadows, particles, resolution and detail.
public sealed record GraphicsSettings(string Name)
{
    private static readonly GraphicsSettings[] _levels =
    [
        new("Low") { ShadowSize = 0, Samples = 0, Scale = 0.6f, Particles = 0.4f, DrawDistance = 150, Effects = false, PerPixelLight = false },
        new("Medium") { ShadowSize = 1024, Samples = 0, Scale = 0.85f, Particles = 0.7f, DrawDistance = 250, Effects = false },
        new("High") { ShadowSize = 2048, Samples = 4, Scale = 1, Particles = 1, DrawDistance = 500 },
        new("Ultra") { ShadowSize = 4096, Samples = 8, Scale = 1, Particles = 1, DrawDistance = 1000, SoftShadows = true },
    ];

    /// The side of the sun's shadow map in texels, 0 for no shadows.
    public int ShadowSize { get; init; }

    /// Whether a shadow's edge is read many times for a soft one.
    public bool SoftShadows { get; init; }

    /// Samples a pixel that smooth the edges of things, 0 for none.
    public int Samples { get; init; }

    /// The part of the window's resolution, along each side, at which the world is drawn; the interface is always sharp.
    public float Scale { get; init; } = 1;

    /// The share of an effect's particles that is made.
    public float Particles { get; init; } = 1;

    /// Beyond this many metres things are left out; haze hides where.
    public float DrawDistance { get; init; } = 500;

    /// Whether cameras apply their blurs.
    public bool Effects { get; init; } = true;

    /// Light computed for each pixel, else for each vertex.
    public bool PerPixelLight { get; init; } = true;

    internal static GraphicsSettings OfLevel(int level) => _levels[level];
}
