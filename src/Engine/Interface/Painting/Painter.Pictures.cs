namespace Duskroll.Engine.Interface.Painting;

// Drawing pictures, completely or partly.
public sealed partial class Painter
{
    /// <summary>Draws a picture, or a plain colour without one. <paramref name="amount"/> is the visible share, from 0 to 1.</summary>
    public void Picture(Rect rect, Picture? picture, Color tint, bool grey = false, ImageFill fill = ImageFill.ToRight, float amount = 1)
    {
        var pixels = ToPixels(rect);
        if (pixels.Width <= 0 || pixels.Height <= 0 || tint.A <= 0 || amount <= 0)
            return;
        var texture = new Rect(_white.X, _white.Y, 0, 0);
        if (picture != null)
        {
            var still = GlyphScale == _scale;
            texture = Find(
                picture, still ? pixels.Size : new(MathF.Round(rect.Width * GlyphScale), MathF.Round(rect.Height * GlyphScale)), grey);
        }
        var packed = Pack(tint);
        if (amount >= 1 || fill < ImageFill.Clockwise)
        {
            var part = Part(pixels);
            Quad(Place(part.Min), Place(new(part.X, part.Top)), Place(part.Max), Place(new(part.Right, part.Y)), Part(texture), packed);
        }
        else
            Wedge(pixels, texture, packed, amount, fill == ImageFill.Clockwise != _mirrored);

        Rect Part(Rect whole) => (amount, fill) switch
        {
            ( >= 1, _) => whole,
            (_, ImageFill.ToRight) => whole with { Width = whole.Width * amount },
            (_, ImageFill.ToLeft) => whole with { X = whole.X + (whole.Width * (1 - amount)), Width = whole.Width * amount },
            (_, ImageFill.ToTop) => whole with { Height = whole.Height * amount },
            _ => whole with { Y = whole.Y + (whole.Height * (1 - amount)), Height = whole.Height * amount },
        };
    }

    /// <summary>Draws the part of a picture that lies in a circle. The picture may be rotated.</summary>
    public void PictureInCircle(Rect rect, Picture picture, Vector2 centre, float radius, Color tint)
    {
        const int Edges = 48;
        Span<Vector2> points = stackalloc Vector2[Edges + 4];
        Span<Vector2> others = stackalloc Vector2[Edges + 4];
        for (var i = 0; i < Edges; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / Edges);
            points[i] = centre + (new Vector2(sin, cos) * radius);
        }
        var count = CutOff(points, Edges, others, new(1, 0), rect.X);
        count = CutOff(others, count, points, new(-1, 0), -rect.Right);
        count = CutOff(points, count, others, new(0, 1), rect.Y);
        count = CutOff(others, count, points, new(0, -1), -rect.Top);
        PictureIn(points[..count], rect, picture, tint);
    }

    /// <summary>Fills a shape with cut corners with a picture, cropped to fit. <paramref name="focus"/> is the height in the picture, 0 to
    /// 1, that should stay visible.</summary>
    public void PictureInCut(Rect rect, float cut, Picture picture, Color tint, float focus = 0.5f)
    {
        var scale = MathF.Max(rect.Width / picture.Width, rect.Height / picture.Height);
        var half = new Vector2(picture.Width, picture.Height) * scale / 2;
        ReadOnlySpan<Vector2> points =
        [
            new(rect.X, rect.Top), new(rect.Right - cut, rect.Top), new(rect.Right, rect.Top - cut),
            new(rect.Right, rect.Y), new(rect.X + cut, rect.Y), new(rect.X, rect.Y + cut),
        ];
        var middle = rect.Centre + new Vector2(0, ((half.Y * 2) - rect.Height) * (0.5f - focus));
        PictureIn(points, Rect.Between(middle - half, middle + half), picture, tint);
    }

    /// <summary>Draws the part of a picture, or a plain colour, that lies in a convex outline.</summary>
    public void PictureIn(ReadOnlySpan<Vector2> points, Rect rect, Picture? picture, Color tint)
    {
        var count = points.Length;
        if (count < 3 || tint.A <= 0)
            return;
        var texture = new Rect(_white.X, _white.Y, 0, 0);
        if (picture != null)
        {
            // Rounded up, so that a rotating picture doesn't alternate between two sizes.
            texture = Find(picture, (rect.Size * GlyphScale) + new Vector2(0.55f));
        }
        var packed = Pack(tint);
        var vertices = _painting.AddVertices(count);
        var first = _painting.VertexCount - count;
        for (var i = 0; i < count; i++)
            vertices[i] = new(Vector2.Transform(points[i], _toPixels), texture.At((points[i] - rect.Min) / rect.Size), packed);
        var indices = _painting.AddIndices((count - 2) * 3);
        for (var i = 0; i < count - 2; i++)
            (indices[i * 3], indices[(i * 3) + 1], indices[(i * 3) + 2]) = (first, first + i + 1, first + i + 2);
    }

    /// <summary>Returns the texture area of a picture shown in this size, and selects its page.</summary>
    private Rect Find(Picture picture, Vector2 pixels, bool grey = false)
    {
        var (width, height) = (Math.Clamp((int)pixels.X, 1, 4000), Math.Clamp((int)pixels.Y, 1, 4000));
        var spot = _atlas.GetPicture(picture.Drawing, width, height, grey || Grey);
        Use(spot.Page);
        // A stretched picture starts at the centre of its first pixel, since the pixels next to it are transparent.
        var (x, y) = (Beside(spot.Width, width), Beside(spot.Height, height));
        var found = new Rect(spot.X + x, spot.Y + spot.Height - y, spot.Width - (2 * x), (2 * y) - spot.Height);
        return _mirrored && !picture.PointsAhead ? found with { X = found.Right, Width = -found.Width } : found;

        static float Beside(float kept, float shown) => MathF.Max(0, 0.5f - (0.5f * kept / shown));
    }

    /// <summary>Clips a convex outline at a line. Returns the new number of corners.</summary>
    private static int CutOff(ReadOnlySpan<Vector2> outline, int count, Span<Vector2> kept, Vector2 normal, float least)
    {
        var corners = 0;
        for (var i = 0; i < count; i++)
        {
            var (a, b) = (outline[i], outline[(i + 1) % count]);
            var (from, to) = (Vector2.Dot(a, normal) - least, Vector2.Dot(b, normal) - least);
            if (from >= 0)
                kept[corners++] = a;
            if (from >= 0 != to >= 0)
                kept[corners++] = a + ((b - a) * (from / (from - to)));
        }
        return corners;
    }

    /// <summary>Adds a textured quad by its corners: lower left, upper left, upper right, lower right.</summary>
    private void Quad(Vector2 a, Vector2 b, Vector2 c, Vector2 d, Rect texture, uint color)
    {
        var vertices = _painting.AddVertices(4);
        var first = _painting.VertexCount - 4;
        vertices[0] = new(a, texture.Min, color);
        vertices[1] = new(b, new(texture.X, texture.Top), color);
        vertices[2] = new(c, texture.Max, color);
        vertices[3] = new(d, new(texture.Right, texture.Y), color);
        SetQuad(_painting.AddIndices(6), first, first + 1, first + 2, first + 3);
    }

    /// <summary>Draws the part of a rectangle that a clock hand has passed since twelve.</summary>
    private void Wedge(Rect rect, Rect texture, uint color, float amount, bool clockwise)
    {
        // Positions of the corners on the way round, as shares of a full turn.
        ReadOnlySpan<float> corners = [0, 0.125f, 0.375f, 0.625f, 0.875f, 1];
        var count = 2;
        while (count < 6 && corners[count - 1] < amount)
            count++;
        var vertices = _painting.AddVertices(count + 1);
        var first = _painting.VertexCount - vertices.Length;
        vertices[0] = At(new(0.5f));
        for (var i = 0; i < count; i++)
            vertices[i + 1] = At(OnEdge(MathF.Min(corners[i], amount)));
        var indices = _painting.AddIndices((count - 1) * 3);
        for (var i = 0; i < count - 1; i++)
            (indices[i * 3], indices[(i * 3) + 1], indices[(i * 3) + 2]) = (first, first + i + 1, first + i + 2);

        PaintVertex At(Vector2 part)
        {
            part.X = clockwise ? part.X : 1 - part.X;
            return new(Place(rect.At(part)), texture.At(part), color);
        }

        static Vector2 OnEdge(float turn)
        {
            var way = new Vector2(MathF.Sin(turn * MathF.Tau), MathF.Cos(turn * MathF.Tau));
            return new Vector2(0.5f) + (way / (2 * MathF.Max(MathF.Abs(way.X), MathF.Abs(way.Y))));
        }
    }
}
