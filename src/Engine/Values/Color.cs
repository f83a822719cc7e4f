using System.Globalization;

namespace Duskroll.Engine.Values;

/// <summary>An RGBA colour with components from 0 to 1 and straight (not premultiplied) alpha.</summary>
public readonly record struct Color(float R, float G, float B, float A = 1)
{
    public static readonly Color White = new(1, 1, 1);
    public static readonly Color Black = new(0, 0, 0);
    public static readonly Color Clear = new(0, 0, 0, 0);

    /// <summary>Creates a colour from 0xRRGGBB.</summary>
    public Color(uint rgb, float alpha = 1)
        : this(((rgb >> 16) & 255) / 255f, ((rgb >> 8) & 255) / 255f, (rgb & 255) / 255f, alpha)
    {
    }

    /// <summary>Premultiplied RGBA bytes, in memory order.</summary>
    public uint Premultiplied
    {
        get
        {
            var alpha = Maths.Clamp01(A);
            return Byte(R * alpha) | (Byte(G * alpha) << 8) | (Byte(B * alpha) << 16) | (Byte(alpha) << 24);
        }
    }

    /// <summary>RGBA bytes in memory order, not premultiplied.</summary>
    public uint Bytes => Byte(R) | (Byte(G) << 8) | (Byte(B) << 16) | (Byte(A) << 24);

    public static Color operator *(Color a, Color b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);

    public static Color Lerp(Color a, Color b, float t)
    {
        t = Maths.Clamp01(t);
        return new(a.R + ((b.R - a.R) * t), a.G + ((b.G - a.G) * t), a.B + ((b.B - a.B) * t), a.A + ((b.A - a.A) * t));
    }

    /// <summary>Parses RRGGBB or RRGGBBAA, with or without a leading #.</summary>
    public static bool TryParse(ReadOnlySpan<char> text, out Color color)
    {
        color = default;
        text = text.TrimStart('#');
        if (text.Length is not (6 or 8) || !uint.TryParse(
            text, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var value))
            return false;
        color = text.Length == 6 ? new Color(value) : new Color(value >> 8, (value & 255) / 255f);
        return true;
    }

    public static implicit operator Vector4(Color c) => new(c.R, c.G, c.B, c.A);

    public static explicit operator Color(Vector4 v) => new(v.X, v.Y, v.Z, v.W);

    /// <summary>The same colour with another alpha.</summary>
    public Color Fade(float alpha) => this with { A = alpha };

    public override string ToString() => $"#{Byte(R):X2}{Byte(G):X2}{Byte(B):X2}{Byte(A):X2}";

    private static uint Byte(float value) => (uint)((Maths.Clamp01(value) * 255) + 0.5f);
}
