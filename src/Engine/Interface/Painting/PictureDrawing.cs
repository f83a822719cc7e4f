using System.Runtime.InteropServices;
using System.Text;
using SkiaSharp;
using Svg.Skia;

namespace Duskroll.Engine.Interface.Painting;

/// <summary>Content of a picture: an SVG drawing or pixels.</summary>
internal sealed class PictureDrawing
{
    private const string StandIn = """
        <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 64 64"><rect width="64" height="64" fill="#3b1f47"/>
        <path d="M8 8 L56 56 M56 8 L8 56" stroke="#ff4fd8" stroke-width="6"/></svg>
        """;

    private static readonly float[] _greyMatrix =
    [
        0.3f, 0.59f, 0.11f, 0, 0,
        0.3f, 0.59f, 0.11f, 0, 0,
        0.3f, 0.59f, 0.11f, 0, 0,
        0, 0, 0, 1, 0,
    ];

    /// <summary>Factor by which a photograph may be enlarged without a visible loss.</summary>
    private const float Slack = 1.1f;

    private readonly SKPicture? _drawing;
    private readonly SKImage? _image;
    private readonly Vector2 _origin;

    private PictureDrawing(SKPicture drawing)
    {
        _drawing = drawing;
        var bounds = drawing.CullRect;
        (_origin, Width, Height) = (new(bounds.Left, bounds.Top), bounds.Width, bounds.Height);
    }

    private PictureDrawing(SKImage image)
    {
        _image = image;
        (Width, Height) = (image.Width, image.Height);
    }

    /// <summary>Placeholder for a missing picture.</summary>
    public static PictureDrawing Missing { get; } = new(ReadSvg(StandIn)!);

    /// <summary>Width for which it was designed.</summary>
    public float Width { get; }

    public float Height { get; }

    /// <summary>A photograph reduced to half its size (mipmap).</summary>
    private PictureDrawing Half => field ??= Halve(_image!);

    /// <summary>Decodes a file; <paramref name="name"/> is for the log.</summary>
    public static PictureDrawing Load(ReadOnlySpan<byte> data, string name)
    {
        try
        {
            var start = Encoding.UTF8.GetString(data[..Math.Min(data.Length, 256)]);
            if (start.Contains("<svg", StringComparison.Ordinal) || start.Contains("<?xml", StringComparison.Ordinal))
                return FromSvg(Encoding.UTF8.GetString(data));
            if (SKImage.FromEncodedData(data) is { } image)
                return new PictureDrawing(image.ToRasterImage(true));
            Log.Warning($"The picture {name} can't be read");
        }
        catch (Exception e)
        {
            Log.Error($"The picture {name} can't be read", e);
        }
        return Missing;
    }

    public static PictureDrawing FromSvg(string svg) =>
        ReadSvg(svg) is { CullRect: { Width: > 0, Height: > 0 } } drawing
            ? new PictureDrawing(drawing)
            : throw new FormatException("This is no SVG drawing");

    /// <summary>Creates a picture from premultiplied RGBA bytes, rows from the top.</summary>
    [ForTests]
    public static PictureDrawing FromPixels(int width, int height, ReadOnlySpan<uint> pixels) => new(SKImage.FromPixelCopy(
        new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul), MemoryMarshal.AsBytes(pixels[..(width * height)])));

    /// <summary>Size in which the picture is cached to be shown in this one. Drawings are rendered exactly; photographs are only halved, so
    /// that they needn't be rendered again while they grow.</summary>
    public (int Width, int Height) Fit(int width, int height)
    {
        if (_image == null)
            return (width, height);
        return IsHalfEnough(width, height) ? Half.Fit(width, height) : (_image.Width, _image.Height);
    }

    public void Draw(SKCanvas canvas, float width, float height, bool grey)
    {
        if (_image != null && IsHalfEnough(width, height))
        {
            Half.Draw(canvas, width, height, grey);
            return;
        }
        using var filter = grey ? SKColorFilter.CreateColorMatrix(_greyMatrix) : null;
        using var paint = new SKPaint { IsAntialias = true, ColorFilter = filter };
        if (_image != null)
        {
            canvas.DrawImage(_image, new SKRect(0, 0, width, height), new SKSamplingOptions(SKFilterMode.Linear), paint);
            return;
        }
        canvas.Save();
        canvas.Scale(width / Width, height / Height);
        canvas.Translate(-_origin.X, -_origin.Y);
        canvas.DrawPicture(_drawing!, grey ? paint : null);
        canvas.Restore();
    }

    private bool IsHalfEnough(float width, float height) => width <= Width / 2 * Slack && height <= Height / 2 * Slack;

    private static PictureDrawing Halve(SKImage image)
    {
        var (width, height) = (Math.Max(1, image.Width / 2), Math.Max(1, image.Height / 2));
        using var surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        // Samples between four pixels, which averages them.
        surface.Canvas.DrawImage(image, new SKRect(0, 0, width, height), new SKSamplingOptions(SKFilterMode.Linear));
        return new PictureDrawing(surface.Snapshot());
    }

    private static SKPicture? ReadSvg(string svg) => new SKSvg().FromSvg(svg);
}
