/*
 * Holds a colour as four floats and converts it to and from packed numbers and hexadecimal text.
 * Parsing ends in FromRgba and ToHex starts from ToRgba, so both share one byte order. The
 * constructor and the multiplication don't clamp: parts may lie outside 0 to 1 until ToRgba packs
 * them.
 */
using System.Globalization;

namespace Duskroll.Engine;

/// A colour with its alpha, each part 0 to 1, as it is seen on the screen (not linear light).
public readonly record struct Color(float R, float G, float B, float A = 1)
{
    public static Color White => new(1, 1, 1);

    public static Color Black => new(0, 0, 0);

    public static Color Grey => new(0.5f, 0.5f, 0.5f);

    public static Color Red => new(1, 0, 0);

    public static Color Green => new(0, 1, 0);

    public static Color Blue => new(0, 0, 1);

    public static Color Yellow => new(1, 0.92f, 0.016f);

    /// <summary>
    /// Black with alpha 0: default skips the constructor, so the alpha of 1 doesn't apply.
    /// </summary>
    public static Color Clear => default;

    /// #RRGGBB or #RRGGBBAA, with or without the sign.
    public static Color Parse(ReadOnlySpan<char> text) =>
        TryParse(text, out var color) ? color : throw new FormatException($"{text} is no colour");

    public static bool TryParse(ReadOnlySpan<char> text, out Color color)
    {
        var digits = text.TrimStart('#');
        // What the caller gets along with false.
        color = White;
        if (digits.Length is not (6 or 8) || !uint.TryParse(digits, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var bits))
            return false;
        // Six digits become opaque: FF8000 turns into 0xFF8000FF.
        color = FromRgba(digits.Length == 6 ? (bits << 8) | 0xFF : bits);
        return true;
    }

    /// From 0xRRGGBBAA.
    public static Color FromRgba(uint bits) =>
        new((bits >> 24) / 255f, ((bits >> 16) & 0xFF) / 255f, ((bits >> 8) & 0xFF) / 255f, (bits & 0xFF) / 255f);

    /// As 0xRRGGBBAA; parts outside 0 to 1 are clamped.
    public uint ToRgba() => (Byte(R) << 24) | (Byte(G) << 16) | (Byte(B) << 8) | Byte(A);

    /// <summary>
    /// Eight digits without the sign, alpha last, which TryParse reads back.
    /// </summary>
    public string ToHex() => ToRgba().ToString("X8", CultureInfo.InvariantCulture);

    public Color WithAlpha(float alpha) => this with { A = alpha };

    public static Color Lerp(Color a, Color b, float t) => (Color)Vector4.Lerp(a, b, Maths.Clamp01(t));

    public static Color operator *(Color a, Color b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);

    public static implicit operator Vector4(Color c) => new(c.R, c.G, c.B, c.A);

    public static explicit operator Color(Vector4 v) => new(v.X, v.Y, v.Z, v.W);

    /// <summary>
    /// The cast truncates, so the added half rounds to the nearest: 0.5 gives 127.5 + 0.5 = 128.
    /// </summary>
    private static uint Byte(float part) => (uint)((Maths.Clamp01(part) * 255) + 0.5f);
}
