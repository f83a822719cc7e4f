namespace Duskroll.Engine.Text;

/// <summary>A stretch of text with one face, size, colour and direction, and its shaped glyphs.</summary>
internal readonly record struct TextRun(
    int Start, int End, byte Level, FontFace Face, float Size, Color? Color, int FirstGlyph, int GlyphCount);
