namespace Duskroll.Engine.Interface.Painting;

/// <summary>An area of an atlas page. For a glyph, the offset leads from its origin to the upper left corner, in pixels, y down.</summary>
internal readonly record struct AtlasSpot(
    PaintPage Page, int X, int Y, int Width, int Height, Vector2 Offset = default, bool Colored = true)
{
    public bool IsEmpty => Width == 0;
}
