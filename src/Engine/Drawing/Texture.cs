namespace Duskroll.Engine.Drawing;

/// <summary>A picture that materials refer to: rows from the top, four bytes a pixel (red, green, blue, alpha, not
/// premultiplied).</summary>
public sealed class Texture
{
    private readonly Lazy<byte[]> _pixels;

    public Texture(int width, int height, byte[] pixels, string name = "Texture")
    {
        if (width <= 0 || height <= 0 || pixels.Length != width * height * 4)
            throw new ArgumentException($"{name}: {pixels.Length} bytes are no picture of {width} × {height}");
        (Width, Height, _pixels, Name) = (width, height, new(pixels), name);
    }

    /// <summary>One that is painted when somebody first looks at it, on whatever thread: a run without a window never does.</summary>
    public Texture(int width, int height, Func<byte[]> paint, string name = "Texture") =>
        (Width, Height, _pixels, Name) = (width, height, new(paint), name);

    public string Name { get; }

    public int Width { get; }

    public int Height { get; }

    public byte[] Pixels => _pixels.Value;

    /// <summary>Whether it repeats outside 0 to 1, else its edge goes on.</summary>
    public bool Repeats { get; init; } = true;

    /// <summary>Whether it is read smoothly, else in hard squares.</summary>
    public bool Smooth { get; init; } = true;

    /// <summary>Counts the changes of the pixels.</summary>
    public int Version { get; private set; }
}
