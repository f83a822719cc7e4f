namespace Duskroll.Engine.Drawing;

/// <summary>An image for materials: rows from the top, RGBA with 8 bits per channel, not premultiplied.</summary>
public sealed class Texture
{
    private readonly Func<byte[]>? _paint;
    private Lazy<byte[]> _pixels;

    public Texture(int width, int height, byte[] pixels, string name = "Texture")
    {
        if (width <= 0 || height <= 0 || pixels.Length != width * height * 4)
            throw new ArgumentException($"{name}: {pixels.Length} bytes are no picture of {width} × {height}");
        (Width, Height, _pixels, Name) = (width, height, new(pixels), name);
    }

    /// <summary>A texture that is painted on first access, on any thread; a run without a window never paints it.</summary>
    public Texture(int width, int height, Func<byte[]> paint, string name = "Texture") =>
        (Width, Height, _paint, _pixels, Name) = (width, height, paint, new(paint), name);

    public string Name { get; }

    public int Width { get; }

    public int Height { get; }

    public byte[] Pixels => _pixels.Value;

    /// <summary>Wrap mode: true to repeat outside 0 to 1, false to clamp to the edge.</summary>
    public bool Repeats { get; init; } = true;

    /// <summary>True for linear filtering, false for nearest-neighbour.</summary>
    public bool Smooth { get; init; } = true;

    /// <summary>Increases with every change of the pixels.</summary>
    public int Version { get; private set; }

    /// <summary>Called by the renderer, which has a copy of the pixels now. Frees those that can be painted again.</summary>
    public void MarkUploaded()
    {
        if (_paint != null)
            _pixels = new(_paint);
    }
}
