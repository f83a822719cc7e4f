using System.Runtime.InteropServices;

namespace Duskroll.Engine.Interface.Painting;

/// <summary>A page of the texture atlas: glyphs, pictures, and a white area for plain colours. Pixels are premultiplied RGBA bytes, rows
/// from the top.
///
/// The renderer keeps one texture for each page (linear filter, clamped, no mipmaps). Before drawing it uploads the area
/// <see cref="Changed"/> if that isn't empty (<see cref="Written"/> into a new texture if the size has changed), and calls
/// <see cref="MarkUploaded"/>.</summary>
public sealed class PaintPage(int width, int height)
{
    private uint[] _pixels = new uint[width * height];

    public int Width { get; } = width;

    public int Height { get; private set; } = height;

    /// <summary>Rows from the top, <see cref="Width"/> pixels each.</summary>
    public ReadOnlySpan<uint> Pixels => _pixels;

    /// <summary>The area with all content. The rest is never drawn.</summary>
    public PixelRect Written { get; private set; }

    /// <summary>The area that has changed since the last upload.</summary>
    public PixelRect Changed { get; private set; }

    public void MarkUploaded() => Changed = default;

    /// <summary>Enlarges the page and keeps its content.</summary>
    internal void Grow(int height)
    {
        var pixels = new uint[Width * height];
        _pixels.AsSpan(0, Width * Written.Top).CopyTo(pixels);
        (_pixels, Height, Changed) = (pixels, height, Written);
    }

    /// <summary>Copies rows of premultiplied RGBA bytes to an area.</summary>
    internal void Write(int x, int y, int width, int height, ReadOnlySpan<byte> source, int rowBytes)
    {
        var pixels = MemoryMarshal.AsBytes(_pixels.AsSpan());
        for (var row = 0; row < height; row++)
            source.Slice(row * rowBytes, width * 4).CopyTo(pixels[((((y + row) * Width) + x) * 4)..]);
        var area = new PixelRect(x, y, width, height);
        (Written, Changed) = (Written.Union(area), Changed.Union(area));
    }
}
