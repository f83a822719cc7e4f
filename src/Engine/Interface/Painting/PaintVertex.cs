using System.Runtime.InteropServices;

namespace Duskroll.Engine.Interface.Painting;

/// <summary>A vertex: its position in window pixels from the lower left, the texture position in pixels of the page (whose size can grow),
/// and the colour as premultiplied RGBA bytes.</summary>
[StructLayout(LayoutKind.Sequential)]
public readonly record struct PaintVertex(Vector2 Position, Vector2 Texture, uint Color)
{
    public const int Size = 20;
}
