namespace Duskroll.Engine.Text;

/// <summary>A shaped glyph: the character it stands for, its advance, and its offset (y down).</summary>
internal readonly record struct ShapedGlyph(ushort Glyph, int Letter, float Advance, Vector2 Shift);
