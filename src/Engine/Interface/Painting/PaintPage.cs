using System.Runtime.InteropServices;

namespace Duskroll.Engine.Interface.Painting;

/// <summary>A page of the texture atlas: glyphs, pictures, and a white area for plain colours. Pixels are premultiplied RGBA bytes, rows
/// from the top.
///
/// The renderer keeps one texture for each page (linear filter, clamped, no mipmaps). Before drawing it uploads the area
/// <see cref="Changed"/> if that isn't empty (<see cref="Written"/> into a new texture), and calls <see cref="MarkUploaded"/>.</summary>
public sealed class PaintPage(int width, int height)
{
    /// <summary>Number of rows for which memory is allocated at first.</summary>
    private const int FirstRows = 1024;

    private uint[] _pixels = new uint[width * Math.Min(height, FirstRows)];

    public int Width { get; } = width;

    public int Height { get; } = height;

    /// <summary>Rows from the top, <see cref="Width"/> pixels each. The last ones are missing until something is written there.</summary>
    public ReadOnlySpan<uint> Pixels => _pixels;

    /// <summary>The area with all content. The rest is never drawn.</summary>
    public PixelRect Written { get; private set; }

    /// <summary>The area that has changed since the last upload.</summary>
    public PixelRect Changed { get; private set; }

    public void MarkUploaded() => Changed = default;

    /// <summary>Copies rows of premultiplied RGBA bytes to an area.</summary>
    internal void Write(int x, int y, int width, int height, ReadOnlySpan<byte> source, int rowBytes)
    {
        if ((y + height) * Width is var needed && needed > _pixels.Length)
            Array.Resize(ref _pixels, Math.Min(Math.Max(needed, _pixels.Length * 2), Width * Height));
        var pixels = MemoryMarshal.AsBytes(_pixels.AsSpan());
        for (var row = 0; row < height; row++)
            source.Slice(row * rowBytes, width * 4).CopyTo(pixels[((((y + row) * Width) + x) * 4)..]);
        var area = new PixelRect(x, y, width, height);
        (Written, Changed) = (Written.Union(area), Changed.Union(area));
    }
}
