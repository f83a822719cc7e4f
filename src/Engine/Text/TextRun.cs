namespace Duskroll.Engine.Text;

/// <summary>A sequence of characters with the same font, size, colour and direction.</summary>
internal readonly record struct TextRun(
    int Start, int End, byte Level, FontFace Face, float Size, Color? Color, int FirstGlyph, int GlyphCount);
