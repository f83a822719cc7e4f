using Duskroll.Engine.Drawing;

namespace Duskroll.Engine.Models;

/// <summary>Procedural textures for models.</summary>
internal static class ModelTextures
{
    /// <summary>One metre of a track: seven links with two ribs each.</summary>
    public static Texture Track { get; } = Paint(64, 224, "Track", (u, v) =>
    {
        var link = v * 7 % 1;
        var gap = link < 0.12f || (MathF.Abs(u - 0.5f) < 0.06f && link < 0.8f);
        var rib = link is > 0.36f and < 0.56f;
        var edge = MathF.Abs(u - 0.5f) > 0.42f;
        var light = gap ? 0.16f : rib ? 0.46f : edge ? 0.28f : 0.34f;
        return new Color(light, light * 0.98f, light * 0.92f);
    });

    /// <summary>A blob shadow: dark in the middle, transparent at the edge.</summary>
    public static Texture Blob { get; } = Paint(64, 64, "Blob", (u, v) =>
    {
        var distance = 2 * new Vector2(u - 0.5f, v - 0.5f).Length();
        var dark = Maths.Clamp01(1.25f * (1 - distance));
        return new Color(0, 0, 0, dark * dark * (3 - (2 * dark)) * 0.6f);
    });

    /// <summary>A soft round puff of smoke.</summary>
    public static Texture Puff { get; } = Paint(64, 64, "Puff", (u, v) =>
    {
        var distance = 2 * new Vector2(u - 0.5f, v - 0.5f).Length();
        var bumps = 0.08f * MathF.Sin(u * 17) * MathF.Sin(v * 13);
        return Color.White.Fade(Maths.Clamp01(1.2f * (1 - distance + bumps)) * 0.8f);
    });

    private static Texture Paint(int width, int height, string name, Func<float, float, Color> color)
    {
        var pixels = new byte[width * height * 4];
        for (var i = 0; i < width * height; i++)
        {
            var c = color(((i % width) + 0.5f) / width, ((i / width) + 0.5f) / height);
            (pixels[4 * i], pixels[(4 * i) + 1], pixels[(4 * i) + 2], pixels[(4 * i) + 3]) = (Byte(c.R), Byte(c.G), Byte(c.B), Byte(c.A));
        }
        return new Texture(width, height, pixels, name);

        static byte Byte(float value) => (byte)((Maths.Clamp01(value) * 255) + 0.5f);
    }
}
