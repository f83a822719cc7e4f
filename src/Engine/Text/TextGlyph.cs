namespace Duskroll.Engine.Text;

/// <summary>A positioned glyph. <c>Origin</c> is relative to the upper left corner of the text (x right, y down), <c>Middle</c> the centre
/// of its line.</summary>
internal readonly record struct TextGlyph(FontFace Face, ushort Glyph, Vector2 Origin, float Size, Color? Color, float Middle);
