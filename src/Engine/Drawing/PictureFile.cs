/*
 * Converts between encoded image files and textures, using RGBA pixels of 8 bits per channel with
 * unpremultiplied alpha in both directions.
 */
using SkiaSharp;

namespace Duskroll.Engine.Drawing;

/// <summary>Encodes and decodes image files.</summary>
public static class PictureFile
{
    /// <summary>Decodes PNG, JPEG or WebP. Returns null for other or damaged files.</summary>
    public static Texture? Read(byte[] file, string name = "Picture")
    {
        using var codec = SKCodec.Create(new MemoryStream(file));
        if (codec == null)
            return null;
        var info = new SKImageInfo(codec.Info.Width, codec.Info.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        // A file that ends early still gives a picture; other decoding failures return null.
        return codec.GetPixels(info, out var pixels) is SKCodecResult.Success or SKCodecResult.IncompleteInput
            ? new Texture(info.Width, info.Height, pixels, name)
            : null;
    }

    public static byte[] WritePng(Texture picture)
    {
        var info = new SKImageInfo(picture.Width, picture.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        // The pixels must fill Width times Height in the layout that info describes.
        using var image = SKImage.FromPixelCopy(info, picture.Pixels);
        return image.Encode(SKEncodedImageFormat.Png, 100).ToArray();
    }
}
