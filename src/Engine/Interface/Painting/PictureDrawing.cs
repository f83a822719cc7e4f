using System.Runtime.InteropServices;
using System.Text;
using SkiaSharp;
using Svg.Skia;

namespace Duskroll.Engine.Interface.Painting;

/// <summary>Content of a picture: an SVG drawing or a photograph. Photographs are kept as files and decoded when they are painted into the
/// atlas: those of a few windows would take 60 MB.</summary>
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

    /// <summary>Factor by which a soft drawing is enlarged.</summary>
    private const int SoftScale = 4;

    private readonly SKPicture? _drawing;
    private readonly bool _isSoft;
    private readonly SKData? _photograph;
    private readonly Vector2 _origin;

    private PictureDrawing(SKPicture drawing, bool isSoft = false)
    {
        (_drawing, _isSoft) = (drawing, isSoft);
        var bounds = drawing.CullRect;
        (_origin, Width, Height) = (new(bounds.Left, bounds.Top), bounds.Width, bounds.Height);
    }

    private PictureDrawing(SKData photograph, SKImageInfo info)
    {
        _photograph = photograph;
        (Width, Height) = (info.Width, info.Height);
    }

    /// <summary>Placeholder for a missing picture.</summary>
    public static PictureDrawing Missing { get; } = new(ReadSvg(StandIn)!);

    /// <summary>Width for which it was designed.</summary>
    public float Width { get; }

    public float Height { get; }

    /// <summary>Reads a file; <paramref name="name"/> is for the log.</summary>
    public static PictureDrawing Load(ReadOnlySpan<byte> data, string name)
    {
        try
        {
            var start = Encoding.UTF8.GetString(data[..Math.Min(data.Length, 256)]);
            if (start.Contains("<svg", StringComparison.Ordinal) || start.Contains("<?xml", StringComparison.Ordinal))
                return FromSvg(Encoding.UTF8.GetString(data));
            if (ReadPhotograph(SKData.CreateCopy(data)) is { } photograph)
                return photograph;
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
            ? new PictureDrawing(drawing, svg.Contains("optimizeSpeed", StringComparison.Ordinal))
            : throw new FormatException("This is no SVG drawing");

    /// <summary>Creates a picture from premultiplied RGBA bytes, rows from the top.</summary>
    [ForTests]
    public static PictureDrawing FromPixels(int width, int height, ReadOnlySpan<uint> pixels)
    {
        using var image = SKImage.FromPixelCopy(
            new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul), MemoryMarshal.AsBytes(pixels[..(width * height)]));
        return ReadPhotograph(image.Encode(SKEncodedImageFormat.Png, 100))!;
    }

    /// <summary>Size in which the picture is cached to be shown in this one. Drawings are rendered exactly, or smaller if they are soft;
    /// photographs are only halved, so that they needn't be rendered again while they grow.</summary>
    public (int Width, int Height) Fit(int width, int height)
    {
        if (_isSoft)
            return ((width + SoftScale - 1) / SoftScale, (height + SoftScale - 1) / SoftScale);
        if (_photograph == null)
            return (width, height);
        var scale = 1f;
        while (width <= Width * scale / 2 * Slack && height <= Height * scale / 2 * Slack)
            scale /= 2;
        return ((int)MathF.Ceiling(Width * scale), (int)MathF.Ceiling(Height * scale));
    }

    public void Draw(SKCanvas canvas, float width, float height, bool grey)
    {
        using var filter = grey ? SKColorFilter.CreateColorMatrix(_greyMatrix) : null;
        using var paint = new SKPaint { IsAntialias = true, ColorFilter = filter };
        if (_photograph != null)
        {
            using var image = Decode(Fit((int)width, (int)height).Width / Width);
            canvas.DrawImage(
                image, new SKRect(0, 0, width, height), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Nearest), paint);
            return;
        }
        canvas.Save();
        canvas.Scale(width / Width, height / Height);
        canvas.Translate(-_origin.X, -_origin.Y);
        canvas.DrawPicture(_drawing!, grey ? paint : null);
        canvas.Restore();
    }

    /// <summary>Returns null for unknown formats.</summary>
    private static PictureDrawing? ReadPhotograph(SKData file)
    {
        using var codec = SKCodec.Create(file);
        return codec == null ? null : new(file, codec.Info);
    }

    /// <summary>Decodes a photograph in a fraction of its size, or in its own where its format doesn't allow that.</summary>
    private SKImage Decode(float scale)
    {
        using var codec = SKCodec.Create(_photograph);
        var size = codec.GetScaledDimensions(scale);
        // Copying it takes a tenth of the time when it has the canvas's colour type and is known to be opaque.
        using var bitmap = new SKBitmap(new SKImageInfo(size.Width, size.Height, SKColorType.Rgba8888,
            codec.Info.AlphaType == SKAlphaType.Opaque ? SKAlphaType.Opaque : SKAlphaType.Premul));
        codec.GetPixels(bitmap.Info, bitmap.GetPixels());
        bitmap.SetImmutable();
        return SKImage.FromBitmap(bitmap);
    }

    private static SKPicture? ReadSvg(string svg) => new SKSvg().FromSvg(svg);
}
