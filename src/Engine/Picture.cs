using Duskroll.Engine.Assets;
using Duskroll.Engine.Interface.Painting;
using SkiaSharp;

namespace Duskroll.Engine;

/// <summary>A scalable picture: a content file, given by its path below "pictures" without extension, or generated data. Loaded when first
/// drawn; a missing or damaged one is drawn as <see cref="Missing"/>.</summary>
public sealed class Picture : IEquatable<Picture>
{
    private readonly Func<string>? _write;
    private PictureDrawing? _drawing;
    private Picture? _loaded;

    public Picture(string path) => Path = path;

    private Picture(string name, PictureDrawing drawing) => (Path, _drawing) = (name, drawing);

    private Picture(string name, Func<string> write) => (Path, _write) = (name, write);

    /// <summary>Placeholder for pictures that can't be loaded.</summary>
    public static Picture Missing { get; } = new("missing", PictureDrawing.Missing);

    public string Path { get; }

    /// <summary>Whether the picture is mirrored in right-to-left languages, as arrows and backgrounds with room for text are.</summary>
    public bool PointsAhead { get; init; }

    /// <summary>The width it was designed for.</summary>
    public float Width => Drawing.Width;

    public float Height => Drawing.Height;

    /// <summary>True when the picture can't be loaded.</summary>
    public bool IsMissing => Drawing == PictureDrawing.Missing;

    /// <summary>A missing picture is looked up again each time, since a bundle may still provide it.</summary>
    internal PictureDrawing Drawing
    {
        get
        {
            if (_write != null)
                return _drawing ??= PictureDrawing.FromSvg(_write());
            if (_drawing != null || _loaded is not null)
                return _drawing ?? _loaded!._drawing!;
            var loaded = Host.Current.Get<AssetStore>().Load<Picture>(Path);
            if (loaded != Missing)
                _loaded = loaded;
            return loaded._drawing!;
        }
    }

    /// <summary>Reads an SVG, PNG, JPEG or WebP file.</summary>
    public static Picture Load(ReadOnlySpan<byte> data, string name) => new(name, PictureDrawing.Load(data, name));

    public static Picture FromSvg(string svg, string name = "drawing") => new(name, PictureDrawing.FromSvg(svg));

    /// <summary>Creates a picture whose SVG is generated when it is first drawn.</summary>
    public static Picture FromSvg(Func<string> write, string name = "drawing") => new(name, write);

    /// <summary>Takes premultiplied RGBA pixels, top row first.</summary>
    [ForTests]
    public static Picture FromPixels(int width, int height, ReadOnlySpan<uint> pixels, string name = "pixels") =>
        new(name, PictureDrawing.FromPixels(width, height, pixels));

    /// <summary>A copy that is mirrored in right-to-left languages.</summary>
    public Picture AsGround() => PointsAhead ? this : _write != null ? new(Path, _write) { PointsAhead = true }
        : _drawing != null ? new(Path, _drawing) { PointsAhead = true }
        : new(Path) { PointsAhead = true };

    /// <summary>Renders the picture to premultiplied RGBA pixels, top row first.</summary>
    public uint[] Render(int width, int height, bool grey = false)
    {
        var pixels = new uint[width * height];
        unsafe
        {
            fixed (uint* memory = pixels)
            {
                using var surface = SKSurface.Create(
                    new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul), (nint)memory, width * 4);
                Drawing.Draw(surface.Canvas, width, height, grey);
                surface.Canvas.Flush();
            }
        }
        return pixels;
    }

    public static bool operator ==(Picture? a, Picture? b) => Equals(a, b);

    public static bool operator !=(Picture? a, Picture? b) => !Equals(a, b);

    public bool Equals(Picture? other) =>
        other is not null && other.Path == Path && other._write == _write && (_write != null || other._drawing == _drawing);

    public override bool Equals(object? obj) => Equals(obj as Picture);

    public override int GetHashCode() => Path.GetHashCode();

    public override string ToString() => Path;
}
