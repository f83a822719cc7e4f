using Duskroll.Engine.Assets;
using Duskroll.Engine.Interface.Painting;
using SkiaSharp;

namespace Duskroll.Engine;

/// <summary>A picture that is sharp at any size: one of the content, known by its path below its folder "pictures" without its ending,
/// or one made of data. The file is read when it is first drawn; what is missing or damaged shows as a visible stand-in.</summary>
public sealed class Picture : IEquatable<Picture>
{
    private readonly Func<string>? _write;
    private PictureDrawing? _drawing;
    private Picture? _loaded;

    public Picture(string path) => Path = path;

    private Picture(string name, PictureDrawing drawing) => (Path, _drawing) = (name, drawing);

    private Picture(string name, Func<string> write) => (Path, _write) = (name, write);

    /// <summary>What is shown in place of a picture that is not there.</summary>
    public static Picture Missing { get; } = new("missing", PictureDrawing.Missing);

    public string Path { get; }

    /// <summary>It is mirrored with the interface: an arrow that means "on", a ground that leaves room for the words beside it. Others look
    /// the same in every language.</summary>
    public bool PointsAhead { get; init; }

    /// <summary>The size it was made for.</summary>
    public float Width => Drawing.Width;

    public float Height => Drawing.Height;

    /// <summary>What it was made of can't be read.</summary>
    public bool IsMissing => Drawing == PictureDrawing.Missing;

    /// <summary>One that is missing is asked for again: a bundle may still bring it.</summary>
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

    /// <summary>Reads a file's contents: SVG, PNG, JPEG or WebP.</summary>
    public static Picture Load(ReadOnlySpan<byte> data, string name) => new(name, PictureDrawing.Load(data, name));

    public static Picture FromSvg(string svg, string name = "drawing") => new(name, PictureDrawing.FromSvg(svg));

    /// <summary>One whose SVG is written when somebody first looks at it.</summary>
    public static Picture FromSvg(Func<string> write, string name = "drawing") => new(name, write);

    /// <summary>Takes premultiplied R, G, B, A bytes, rows from the top.</summary>
    [ForTests]
    public static Picture FromPixels(int width, int height, ReadOnlySpan<uint> pixels, string name = "pixels") =>
        new(name, PictureDrawing.FromPixels(width, height, pixels));

    /// <summary>The same one, mirrored with the interface.</summary>
    public Picture AsGround() => PointsAhead ? this : _write != null ? new(Path, _write) { PointsAhead = true }
        : _drawing != null ? new(Path, _drawing) { PointsAhead = true }
        : new(Path) { PointsAhead = true };

    /// <summary>The picture in this many pixels, as premultiplied R, G, B, A bytes, rows from the top.</summary>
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
