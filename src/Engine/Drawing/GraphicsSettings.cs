namespace Duskroll.Engine.Drawing;

/// <summary>Settings of a quality level: shadows, particles, resolution and detail.</summary>
public sealed record GraphicsSettings(string Name)
{
    private static readonly GraphicsSettings[] _levels =
    [
        new("Low")
        {
            ShadowSize = 0, Samples = 0, MaxPixels = 1_000_000, Particles = 0.4f, MinScreenSize = 0.012f, MaxLodError = 1.5f,
            Effects = false, PerPixelLight = false,
        },
        new("Medium")
        {
            ShadowSize = 1024, Samples = 0, MaxPixels = 2_100_000, Particles = 0.7f, MinScreenSize = 0.006f, MaxLodError = 1.5f,
            Effects = false,
        },
        new("High") { ShadowSize = 2048, Samples = 4, Particles = 1 },
        new("Ultra") { ShadowSize = 4096, Samples = 8, Particles = 1, MinScreenSize = 0.001f, MaxLodError = 0.5f, SoftShadows = true },
    ];

    /// <summary>For scene objects between widgets: lit, but without shadows.</summary>
    public static GraphicsSettings Plain { get; } = new("Plain");

    /// <summary>Side of the shadow map in texels, 0 for no shadows.</summary>
    public int ShadowSize { get; init; }

    /// <summary>Whether shadow edges are filtered with many samples.</summary>
    public bool SoftShadows { get; init; }

    /// <summary>Samples per pixel for anti-aliasing, 0 for none.</summary>
    public int Samples { get; init; }

    /// <summary>Maximum resolution of the scene, in pixels. Larger windows scale it up; the interface always has the full
    /// resolution.</summary>
    public int MaxPixels { get; init; } = int.MaxValue;

    /// <summary>Share of an effect's particles that is emitted, from 0 to 1.</summary>
    public float Particles { get; init; } = 1;

    /// <summary>Objects smaller than this share of the picture's height are culled.</summary>
    public float MinScreenSize { get; init; } = 0.002f;

    /// <summary>Maximum deviation of a simplified mesh from the full one, in pixels.</summary>
    public float MaxLodError { get; init; } = 1;

    /// <summary>Whether blurs are applied.</summary>
    public bool Effects { get; init; } = true;

    /// <summary>Lighting per pixel; otherwise per vertex.</summary>
    public bool PerPixelLight { get; init; } = true;

    internal static GraphicsSettings OfLevel(int level) => _levels[level];
}
