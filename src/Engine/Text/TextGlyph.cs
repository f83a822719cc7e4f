namespace Duskroll.Engine.Text;

/// <summary>A glyph of a laid-out text: its origin from the upper left corner of the text, x right, y down, and the
/// middle of its line.</summary>
internal readonly record struct TextGlyph(FontFace Face, ushort Glyph, Vector2 Origin, float Size, Color? Color, float Middle);
