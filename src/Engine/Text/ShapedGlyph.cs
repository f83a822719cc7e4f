namespace Duskroll.Engine.Text;

/// <summary>A glyph as the font's rules chose it: the letter it stands for, how far it moves on, and its own shift (y down).</summary>
internal readonly record struct ShapedGlyph(ushort Glyph, int Letter, float Advance, Vector2 Shift);
