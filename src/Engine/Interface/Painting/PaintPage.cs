using System.Runtime.InteropServices;

namespace Duskroll.Engine.Interface.Painting;

/// <summary>A picture that holds many small ones: glyphs, icons, and a white spot for plain colour. Its pixels are premultiplied
/// bytes R, G, B, A, rows from the top.
///
/// The renderer keeps one texture a page (linear filter, clamped, no mipmaps). Before it draws it looks at
/// <see cref="Changed"/>: if that is not empty, it uploads this area (all of it in a new texture when the size changed)
/// and calls <see cref="MarkUploaded"/>.</summary>
public sealed class PaintPage(int width, int height)
{
    private uint[] _pixels = new uint[width * height];

    public int Width { get; private set; } = width;

    public int Height { get; private set; } = height;

    /// <summary>Row by row from the top, <see cref="Width"/> pixels each.</summary>
    public ReadOnlySpan<uint> Pixels => _pixels;

    /// <summary>What was written since the last upload.</summary>
    public PixelRect Changed { get; private set; } = new(0, 0, width, height);

    public void MarkUploaded() => Changed = default;

    /// <summary>Makes the page larger; what is on it stays where it is.</summary>
    internal void Grow(int width, int height)
    {
        var pixels = new uint[width * height];
        for (var y = 0; y < Height; y++)
            _pixels.AsSpan(y * Width, Width).CopyTo(pixels.AsSpan(y * width));
        (_pixels, Width, Height) = (pixels, width, height);
        Changed = new(0, 0, width, height);
    }

    /// <summary>Copies rows of premultiplied R, G, B, A bytes to a place.</summary>
    internal void Write(int x, int y, int width, int height, ReadOnlySpan<byte> source, int rowBytes)
    {
        var pixels = MemoryMarshal.AsBytes(_pixels.AsSpan());
        for (var row = 0; row < height; row++)
            source.Slice(row * rowBytes, width * 4).CopyTo(pixels[((((y + row) * Width) + x) * 4)..]);
        Changed = Changed.Union(new(x, y, width, height));
    }

    internal void Clear()
    {
        Array.Clear(_pixels);
        Changed = new(0, 0, Width, Height);
    }
}
