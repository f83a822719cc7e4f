using System.Runtime.InteropServices;

namespace Duskroll.Engine.Interface.Painting;

/// <summary>A corner of a triangle: the position in window pixels from the lower left, the place on the batch's page in page
/// pixels (divide by the page's size, which can grow), and the colour as premultiplied bytes R, G, B, A.</summary>
[StructLayout(LayoutKind.Sequential)]
public readonly record struct PaintVertex(Vector2 Position, Vector2 Texture, uint Color)
{
    public const int Size = 20;
}
