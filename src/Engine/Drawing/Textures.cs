namespace Duskroll.Engine.Drawing;

/// <summary>Procedural textures: particles, noise, simple shapes.</summary>
public static class Textures
{
    private const int SoilSize = 1024;
    private const float RimRadius = 0.94f;

    public static Texture White { get; } = new(1, 1, [255, 255, 255, 255], "White");

    /// <summary>A magenta checkerboard in place of a missing texture.</summary>
    public static Texture Missing { get; } = Compute("Missing", 16, (x, y) =>
        ((int)(x * 4) + (int)(y * 4)) % 2 == 0 ? new Color(0xFF00C8) : new Color(0x1A1A1A));

    /// <summary>A round spot with soft edges.</summary>
    public static Texture Spot { get; } = Compute("Spot", 64, (x, y) => Color.White.Fade(Fall(Radius(x, y))));

    /// <summary>A ragged puff of smoke.</summary>
    public static Texture Smoke { get; } = Compute("Smoke", 128, (x, y) =>
    {
        var cloud = Noise(x, y, 4) * 0.55f + Noise(x, y, 8) * 0.3f + Noise(x, y, 16) * 0.15f;
        var shade = 0.72f + (0.28f * Noise(x + 0.13f, y + 0.07f, 4));
        return new Color(shade, shade, shade, Maths.Clamp01((Fall(Radius(x, y)) * (0.35f + cloud) * 1.6f) - 0.12f));
    });

    /// <summary>A ring of light for shock waves.</summary>
    public static Texture Ring { get; } = Compute("Ring", 128, (x, y) =>
    {
        var off = (Radius(x, y) - 0.82f) / 0.16f;
        return Color.White.Fade(MathF.Exp(-off * off * 3));
    });

    /// <summary>A thin ring with a faint glow inside, which marks an area.</summary>
    public static Texture Border { get; } = Compute("Border", 512, (x, y) => Color.White.Fade(Rim(Radius(x, y))));

    /// <summary>The same ring with teeth that point inwards, which marks a hostile area.</summary>
    public static Texture ToothedBorder { get; } = Compute("Toothed border", 512, (x, y) =>
    {
        const int Teeth = 20;
        const float Length = 0.16f;
        var (radius, turn) = (Radius(x, y), MathF.Atan2(y - 0.5f, x - 0.5f) / MathF.Tau * Teeth);
        var depth = (RimRadius - radius) / Length;
        // Half the width of a tooth at this depth, as part of the distance between two.
        var tooth = depth < 0 ? 0 : Maths.Clamp01(((0.3f * (1 - depth)) - MathF.Abs(turn - MathF.Round(turn))) * 25);
        return Color.White.Fade(MathF.Max(Rim(radius), tooth));
    });

    /// <summary>A stripe that fades towards both long sides.</summary>
    public static Texture Band { get; } = Compute("Band", 32, (x, _) => Color.White.Fade(Fall(MathF.Abs((x * 2) - 1))));

    /// <summary>A cross with soft edges, for healing.</summary>
    public static Texture Cross { get; } = Compute("Cross", 64, (x, y) =>
    {
        var (across, up) = (MathF.Abs((x * 2) - 1), MathF.Abs((y * 2) - 1));
        return Color.White.Fade(MathF.Max(Bar(across, up), Bar(up, across)));

        static float Bar(float thin, float along) => Maths.Clamp01((0.3f - thin) * 12) * Maths.Clamp01((0.88f - along) * 12);
    });

    /// <summary>Ripples on water with light crests; tileable.</summary>
    public static Texture Ripples { get; } = Compute("Ripples", 128, (x, y) =>
    {
        var wave = MathF.Sin(MathF.Tau * ((y * 6) + (Noise(x, y, 4) * 1.3f))) * (0.3f + (0.7f * Noise(x + 0.3f, y, 8)));
        var light = 0.8f + (0.07f * wave) + (wave > 0.62f ? 0.13f : 0);
        return new Color(light, light, light);
    });

    /// <summary>Tileable noise, independent in each channel. Blue has such a high frequency that its repetition isn't visible.</summary>
    public static Texture Grain { get; } = Compute("Grain", 128, (x, y) => new Color(
        Layers(x, y), Layers(x + 0.31f, y + 0.47f), (Noise(x, y, 14) * 0.55f) + (Noise(x, y, 31) * 0.45f)));

    /// <summary>Tileable ground noise that combines a low and a high frequency, to save a texture lookup. Green has more of the high
    /// one.</summary>
    public static Texture Soil { get; } = new(SoilSize, SoilSize, PaintSoil, "Soil");

    private static float Layers(float x, float y) =>
        (Noise(x, y, 4) * 0.45f) + (Noise(x, y, 8) * 0.25f) + (Noise(x, y, 16) * 0.18f) + (Noise(x, y, 32) * 0.12f);

    /// <summary>Distance from the texture's centre: 0 there, 1 at the edge.</summary>
    private static float Radius(float x, float y) => new Vector2((x * 2) - 1, (y * 2) - 1).Length();

    /// <summary>Strength of a thin ring with a faint glow inside, at a distance from the centre.</summary>
    private static float Rim(float radius)
    {
        var off = (radius - RimRadius) / 0.017f;
        var within = off < 0 ? Maths.Clamp01(1 + (off / 20)) : 0;
        return MathF.Max(MathF.Exp(-off * off), within * within * 0.24f);
    }

    private static float Fall(float radius)
    {
        var left = Maths.Clamp01(1 - radius);
        return left * left * (3 - (2 * left));
    }

    /// <summary>Tileable value noise with <paramref name="cells"/> cells along each side.</summary>
    private static float Noise(float x, float y, int cells)
    {
        x *= cells;
        y *= cells;
        var (left, low) = ((int)MathF.Floor(x), (int)MathF.Floor(y));
        var (u, v) = (x - left, y - low);
        (u, v) = (u * u * (3 - (2 * u)), v * v * (3 - (2 * v)));
        return float.Lerp(float.Lerp(At(left, low), At(left + 1, low), u), float.Lerp(At(left, low + 1), At(left + 1, low + 1), u), v);

        float At(int cellX, int cellY)
        {
            var hash = (uint)((((cellX + cells) % cells) * 73856093) ^ (((cellY + cells) % cells) * 19349663) ^ (cells * 83492791));
            hash = (hash ^ (hash >> 13)) * 1274126177;
            return ((hash ^ (hash >> 16)) & 0xFFFF) / 65535f;
        }
    }

    private static byte[] PaintSoil()
    {
        var (grain, pixels) = (Grain.Pixels, new byte[SoilSize * SoilSize * 4]);
        var (side, share) = (Grain.Width, Grain.Width / (float)SoilSize);
        for (var i = 0; i < SoilSize * SoilSize; i++)
        {
            var (x, y) = (i % SoilSize, i / SoilSize);
            var (left, low) = (x * share, y * share);
            var (u, v) = (left - (int)left, low - (int)low);
            var coarse = float.Lerp(
                float.Lerp(At((int)left, (int)low), At((int)left + 1, (int)low), u),
                float.Lerp(At((int)left, (int)low + 1), At((int)left + 1, (int)low + 1), u), v);
            var fine = At(x, y);
            pixels[i * 4] = Byte(((coarse * 1.3f) + (fine * 0.7f)) / 2);
            pixels[(i * 4) + 1] = Byte(((coarse * 1.3f) + (fine * 0.91f)) / 2.21f);
            pixels[(i * 4) + 3] = 255;
        }
        return pixels;

        float At(int x, int y) => grain[((y % side * side) + (x % side)) * 4] / 255f;
    }

    private static Texture Compute(string name, int size, Func<float, float, Color> color)
    {
        var pixels = new byte[size * size * 4];
        for (var i = 0; i < size * size; i++)
        {
            var c = color(((i % size) + 0.5f) / size, ((i / size) + 0.5f) / size);
            (pixels[i * 4], pixels[(i * 4) + 1], pixels[(i * 4) + 2], pixels[(i * 4) + 3]) = (Byte(c.R), Byte(c.G), Byte(c.B), Byte(c.A));
        }
        return new Texture(size, size, pixels, name);
    }

    private static byte Byte(float part) => (byte)((Maths.Clamp01(part) * 255) + 0.5f);
}
