/*
 * Rasterizes the triangles of a display's paintings into an array of premultiplied pixels. Draw
 * walks paintings and batches in order, so later triangles lie on top; DrawTriangle tests pixel
 * centres, interpolates shade and texture position, and blends the result. Draw adds to what is
 * already there, so Clear must come first for a fresh picture. Coordinates run upwards from the
 * bottom, but rows are stored from the top.
 */
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Duskroll.Engine.Interface.Painting;

/// <summary>Renders the interface into memory, so that it can be tested without a window. Skips 3D objects.</summary>
[ForTests]
public sealed class SoftwareRenderer(int width, int height)
{
    private readonly uint[] _pixels = new uint[width * height];

    /// <summary>Premultiplied RGBA bytes, rows from the top.</summary>
    public ReadOnlySpan<uint> Pixels => _pixels;

    public void Clear(Color color) => Array.Fill(_pixels, color.Premultiplied);

    /// <summary>Draws all canvases of a display.</summary>
    public void Draw(Display display)
    {
        foreach (var painting in display.Paintings)
        {
            var vertices = painting.Vertices;
            var indices = painting.Indices;
            foreach (var batch in painting.Batches)
            {
                // Batches of guests have no page and no triangles.
                if (batch.Page == null)
                    continue;
                for (var i = batch.First; i < batch.First + batch.Count; i += 3)
                {
                    DrawTriangle(vertices[indices[i]], vertices[indices[i + 1]], vertices[indices[i + 2]], batch.Page, batch.Clip);
                }
            }
        }
    }

    /// <summary>
    /// Counts y from the bottom and returns the colour as stored, with its alpha still multiplied
    /// in.
    /// </summary>
    public Color GetPixel(int x, int y)
    {
        var pixel = _pixels[((height - 1 - y) * width) + x];
        return new((pixel & 255) / 255f, ((pixel >> 8) & 255) / 255f, ((pixel >> 16) & 255) / 255f, (pixel >> 24) / 255f);
    }

    public byte[] ToPng()
    {
        using var image = SKImage.FromPixelCopy(
            new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul), MemoryMarshal.AsBytes(_pixels.AsSpan()));
        using var data = image.Encode(SKEncodedImageFormat.Png, 90);
        return data.ToArray();
    }

    private void DrawTriangle(PaintVertex a, PaintVertex b, PaintVertex c, PaintPage page, PixelRect clip)
    {
        // Twice the signed area. The weights are divided by it below, so zero can't go on.
        var area = Cross(a.Position, b.Position, c.Position);
        if (area == 0)
            return;
        // Reverses clockwise triangles, so that the weights inside are positive.
        if (area < 0)
            (b, c, area) = (c, b, -area);
        var min = Vector2.Min(a.Position, Vector2.Min(b.Position, c.Position));
        var max = Vector2.Max(a.Position, Vector2.Max(b.Position, c.Position));
        // The 2 makes up for rounding down twice: 3.7 to 5.2 gives three columns from 3, so that 5
        // is included.
        var bounds = new PixelRect((int)MathF.Floor(min.X), (int)MathF.Floor(min.Y), (int)(max.X - min.X) + 2, (int)(max.Y - min.Y) + 2)
            .Intersect(clip).Intersect(new(0, 0, width, height));
        for (var y = bounds.Y; y < bounds.Top; y++)
        {
            for (var x = bounds.X; x < bounds.Right; x++)
            {
                var point = new Vector2(x + 0.5f, y + 0.5f);
                // Each weight belongs to the corner opposite its edge; together they add up to the
                // area.
                var (wa, wb, wc) =
                    (Cross(b.Position, c.Position, point), Cross(c.Position, a.Position, point), Cross(a.Position, b.Position, point));
                if (!Covers(wa, b.Position, c.Position) || !Covers(wb, c.Position, a.Position) || !Covers(wc, a.Position, b.Position))
                    continue;
                (wa, wb, wc) = (wa / area, wb / area, wc / area);
                var color = (Unpack(a.Color) * wa) + (Unpack(b.Color) * wb) + (Unpack(c.Color) * wc);
                var texture = (a.Texture * wa) + (b.Texture * wb) + (c.Texture * wc);
                Blend(ref _pixels[((height - 1 - y) * width) + x], color * Sample(page, texture));
            }
        }
    }

    /// <summary>Fill rule: a pixel on an edge that two triangles share belongs to exactly one of them.</summary>
    private static bool Covers(float weight, Vector2 from, Vector2 to) =>
        weight > 0 || (weight == 0 && (to.Y < from.Y || (to.Y == from.Y && to.X < from.X)));

    private static float Cross(Vector2 a, Vector2 b, Vector2 c) => ((b.X - a.X) * (c.Y - a.Y)) - ((b.Y - a.Y) * (c.X - a.X));

    private static Vector4 Sample(PaintPage page, Vector2 place)
    {
        // Texel centres lie at halves: place 2.5 reads texel 2 alone, while 2 mixes texels 1 and 2
        // evenly.
        place -= new Vector2(0.5f);
        var (x, y) = ((int)MathF.Floor(place.X), (int)MathF.Floor(place.Y));
        var (u, v) = (place.X - x, place.Y - y);
        return Vector4.Lerp(Vector4.Lerp(At(x, y), At(x + 1, y), u), Vector4.Lerp(At(x, y + 1), At(x + 1, y + 1), u), v);

        // Stays within the page's width and the rows below Written.Top; places beyond them repeat
        // the nearest texel.
        Vector4 At(int column, int row) =>
            Unpack(page.Pixels[(Math.Clamp(row, 0, page.Written.Top - 1) * page.Width) + Math.Clamp(column, 0, page.Width - 1)]);
    }

    private static Vector4 Unpack(uint color) =>
        new Vector4(color & 255, (color >> 8) & 255, (color >> 16) & 255, color >> 24) / 255f;

    private static void Blend(ref uint pixel, Vector4 source)
    {
        // The source is premultiplied, so only the old pixel is scaled. White at half opacity over
        // opaque black gives 0.5, stored as 128.
        var result = Vector4.Clamp(source + (Unpack(pixel) * (1 - source.W)), Vector4.Zero, Vector4.One) * 255;
        pixel =
            (uint)(result.X + 0.5f) | ((uint)(result.Y + 0.5f) << 8) | ((uint)(result.Z + 0.5f) << 16) | ((uint)(result.W + 0.5f) << 24);
    }
}
