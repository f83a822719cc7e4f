/*
 * Turns rectangles, panels, arcs, rays and lines into shaded triangles appended to the current
 * painting. Begin and Move must have run first, since they supply the painting, the matrices and
 * the scale. Each shape reserves its vertices, finds the index of its first one from the grown
 * vertex count, then writes indices relative to it. Panel layers its parts from back to front:
 * shadow, fill, border, top line.
 */
namespace Duskroll.Engine.Interface.Painting;

// Drawing filled shapes with borders and shadows.
public sealed partial class Painter
{
    /// <summary>
    /// The vertices of a shape share this texture position, so only their shade varies. Shapes
    /// don't select a page, so the texels around it must look the same on whichever page is
    /// current.
    /// </summary>
    private static readonly Vector2 _white = new(2);

    /// <summary>Brightness across a ray of light.</summary>
    private static readonly float[] _rayLight = [0, 0.3f, 0.8f, 1, 0.8f, 0.3f, 0];

    public void Fill(Rect rect, Color color)
    {
        Span<Vector2> points = stackalloc Vector2[Outline.Capacity];
        Span<Vector2> ways = stackalloc Vector2[Outline.Capacity];
        var outline = new Outline(points, ways);
        var pixels = ToPixels(rect);
        if (pixels.Width <= 0 || pixels.Height <= 0 || color.A <= 0)
            return;
        outline.SetCut(pixels, 0, 0);
        Fill(outline, pixels, color, color);
    }

    public void Panel(Rect rect, PanelStyle style) => Panel(rect, style, Color.White);

    /// <summary>Draws a panel; <paramref name="tint"/> multiplies all of its colours.</summary>
    public void Panel(Rect rect, PanelStyle style, Color tint)
    {
        Span<Vector2> points = stackalloc Vector2[Outline.Capacity];
        Span<Vector2> ways = stackalloc Vector2[Outline.Capacity];
        var outline = new Outline(points, ways);
        var pixels = ToPixels(rect);
        // Empty panels must stop here, because Fill divides by the height for its gradient.
        if (pixels.Width <= 0 || pixels.Height <= 0 || tint.A <= 0)
            return;
        // Comes first so that the panel covers it. It overwrites the outline's points, which are
        // set again below.
        if (style.Shadow > 0)
            Shadow(ref outline, pixels, style, tint.A);
        // Half the shorter side, so that corners at its two ends can't overlap: a panel of 100 by
        // 30 pixels allows 15.
        var most = MathF.Min(pixels.Width, pixels.Height) / 2;
        var cut = MathF.Min(MathF.Round(style.Cut * _scale), most);
        if (style.Radius > 0)
            outline.SetRound(pixels, MathF.Min(style.Radius * _scale, most));
        else
            outline.SetCut(pixels, cut, style.CutsBelow ? cut : 0);
        if (style.Top.A > 0 || style.Bottom.A > 0)
            Fill(outline, pixels, style.Top * tint, style.Bottom * tint);
        // Rounded to at least one pixel, which Stroke needs to keep its bands from crossing.
        if (style.Border > 0)
            Stroke(outline, MathF.Max(1, MathF.Round(style.Border * _scale)), style.BorderColor * tint);
        if (style.TopLine > 0)
        {
            var line = MathF.Max(1, MathF.Round(style.TopLine * _scale));
            // Lies inside the upper edge and ends short of the right side by the cut. In mirrored
            // widgets that gap is on the left.
            var bar = new Rect(pixels.X, pixels.Top - line, pixels.Width - cut, line);
            outline.SetCut(bar, 0, 0);
            Fill(outline, bar, style.TopLineColor * tint, style.TopLineColor * tint);
        }
    }

    /// <summary>Draws a part of a ring. Angles are in degrees clockwise from the top, even in mirrored interfaces.</summary>
    public void Arc(Vector2 centre, float radius, float width, float from, float to, Color color) =>
        Arc(centre, radius, width, from, to, color, color);

    /// <summary>Draws a part of a ring with a gradient from its inner to its outer edge.</summary>
    public void Arc(Vector2 centre, float radius, float width, float from, float to, Color inside, Color outside)
    {
        if (to <= from || (inside.A <= 0 && outside.A <= 0))
            return;
        var (near, far) = (Pack(inside), Pack(outside));
        var (outer, inner) = (radius * _scale, MathF.Max(0, radius - width) * _scale);
        // Larger radii and longer arcs get more steps: 360 degrees at 64 pixels give 8 * 360 / 40
        // = 72.
        var steps = Math.Clamp((int)(MathF.Sqrt(outer) * (to - from) / 40), 3, 96);
        var middle = _upright ? Vector2.Transform(centre, _toGrid) : centre * _scale;
        var vertices = _painting.AddVertices((steps + 1) * 4);
        var first = _painting.VertexCount - vertices.Length;
        for (var i = 0; i <= steps; i++)
        {
            var angle = (from + ((to - from) * i / steps)) * Maths.ToRadians;
            // Angle 0 points up. In mirrored widgets the sine is negated because Place mirrors it
            // back, which keeps the arc clockwise.
            var way = new Vector2(_mirrored ? -MathF.Sin(angle) : MathF.Sin(angle), MathF.Cos(angle));
            vertices[i * 4] = At(outer + 0.5f, 0);
            vertices[(i * 4) + 1] = At(outer - 0.5f, far);
            vertices[(i * 4) + 2] = At(MathF.Max(0, inner + 0.5f), near);
            // Without a hole the centre keeps its shade; a transparent point there would leave a
            // dim spot.
            vertices[(i * 4) + 3] = At(MathF.Max(0, inner - 0.5f), inner > 0 ? 0 : near);

            PaintVertex At(float distance, uint shade) => new(Place(middle + (way * distance)), _white, shade);
        }
        var indices = _painting.AddIndices(steps * 18);
        for (var i = 0; i < steps; i++)
        {
            // Three bands per step: outer edge, body, inner edge. The next spoke is four vertices
            // on, so band 1 of step 0 joins 1, 2, 6 and 5.
            for (var ring = 0; ring < 3; ring++)
                SetQuad(
                    indices[((i * 18) + (ring * 6))..], first + (i * 4) + ring, first + (i * 4) + ring + 1, first + (i * 4) + ring + 5,
                    first + (i * 4) + ring + 4);
        }
    }

    /// <summary>Draws a ray of light with soft edges, which fades out along its length. <paramref name="bend"/> is the share of the length
    /// at which it has the colour <paramref name="far"/>.</summary>
    public void Ray(Vector2 from, float length, float angle, float spread, Color near, float bend, Color far)
    {
        const float Begin = 0.04f;
        var middle = _rayLight.Length / 2;
        var vertices = _painting.AddVertices(_rayLight.Length * 3);
        var first = _painting.VertexCount - vertices.Length;
        for (var i = 0; i < _rayLight.Length; i++)
        {
            // The spread is the full angle: 30 degrees run from -15 to 15 around the middle, in
            // steps of 5.
            var (sin, cos) = MathF.SinCos((angle + (spread * (i - middle) / (2 * middle))) * Maths.ToRadians);
            var way = new Vector2(sin, cos) * length;
            vertices[i * 3] = At(Begin, near);
            vertices[(i * 3) + 1] = At(bend, far);
            vertices[(i * 3) + 2] = At(1, Color.Clear);

            // Goes from units straight to window pixels, without snapping. In a mirrored widget
            // the matrix mirrors the ray too, unlike the angles of an arc.
            PaintVertex At(float part, Color color) =>
                new(Vector2.Transform(from + (way * part), _toPixels), _white, Pack(color.Fade(color.A * _rayLight[i])));
        }
        var indices = _painting.AddIndices((_rayLight.Length - 1) * 12);
        for (var i = 0; i < _rayLight.Length - 1; i++)
        {
            for (var part = 0; part < 2; part++)
            {
                var at = first + (i * 3) + part;
                SetQuad(indices[((i * 12) + (part * 6))..], at, at + 1, at + 4, at + 3);
            }
        }
    }

    public void Line(Vector2 from, Vector2 to, float width, Color color)
    {
        var (a, b) = (Vector2.Transform(from, _toPixels), Vector2.Transform(to, _toPixels));
        // Normalizing a zero vector would give NaN positions.
        if (a == b || color.A <= 0)
            return;
        var along = Vector2.Normalize(b - a);
        var across = new Vector2(-along.Y, along.X);
        // Keeps thin lines one pixel wide; with less, the two opaque rows would swap places.
        var half = MathF.Max(0.5f, width * _scale / 2);
        var packed = Pack(color);
        var vertices = _painting.AddVertices(8);
        var first = _painting.VertexCount - 8;
        for (var i = 0; i < 4; i++)
        {
            // Four rows along the line, the outer two transparent. A half of 1.5 puts them at 2,
            // 1, -1 and -2. The ends get no soft edge.
            var side = across * (i switch { 0 => half + 0.5f, 1 => half - 0.5f, 2 => 0.5f - half, _ => -half - 0.5f });
            var shade = i is 1 or 2 ? packed : 0;
            vertices[i * 2] = new(a + side, _white, shade);
            vertices[(i * 2) + 1] = new(b + side, _white, shade);
        }
        var indices = _painting.AddIndices(18);
        for (var i = 0; i < 3; i++)
            SetQuad(indices[(i * 6)..], first + (i * 2), first + (i * 2) + 1, first + (i * 2) + 3, first + (i * 2) + 2);
    }

    /// <summary>Fills a convex shape with anti-aliasing: opaque up to half a pixel inside the edge, transparent half a pixel
    /// outside.</summary>
    private void Fill(in Outline outline, Rect rect, Color top, Color bottom)
    {
        var count = outline.Count;
        var vertices = _painting.AddVertices(count * 2);
        var first = _painting.VertexCount - vertices.Length;
        var plain = top == bottom;
        var packed = Pack(top);
        for (var i = 0; i < count; i++)
        {
            var point = outline.At(i, -0.5f);
            // Y grows upwards, so 0 means the bottom. In a rectangle 20 pixels high, a point half
            // a pixel above the lower edge gets 0.025 of the top colour.
            var shade = plain ? packed : Pack(Color.Lerp(bottom, top, (point.Y - rect.Y) / rect.Height));
            vertices[i] = new(Place(point), _white, shade);
            vertices[count + i] = new(Place(outline.At(i, 0.5f)), _white, 0);
        }
        // A fan around the first inner vertex, which covers the shape only if it is convex.
        var indices = _painting.AddIndices((count - 2) * 3);
        for (var i = 0; i < count - 2; i++)
            (indices[i * 3], indices[(i * 3) + 1], indices[(i * 3) + 2]) = (first, first + i + 1, first + i + 2);
        JoinRings(first, first + count, count);
    }

    /// <summary>Draws a border inside the edge.</summary>
    private void Stroke(in Outline outline, float width, Color color)
    {
        // Soft outer edge, body and soft inner edge. A width of 3 puts their limits at 0.5, -0.5,
        // -2.5 and -3.5; a width of 1 leaves the body empty.
        Ring(outline, 0.5f, 0, -0.5f, Pack(color));
        Ring(outline, -0.5f, Pack(color), 0.5f - width, Pack(color));
        Ring(outline, 0.5f - width, Pack(color), -0.5f - width, 0);
    }

    /// <summary>
    /// Draws one band between two distances from the edge, negative ones being inside, and blends
    /// between their packed colours.
    /// </summary>
    private void Ring(in Outline outline, float outer, uint outerColor, float inner, uint innerColor)
    {
        var count = outline.Count;
        var vertices = _painting.AddVertices(count * 2);
        var first = _painting.VertexCount - vertices.Length;
        for (var i = 0; i < count; i++)
        {
            vertices[i] = new(Place(outline.At(i, inner)), _white, innerColor);
            vertices[count + i] = new(Place(outline.At(i, outer)), _white, outerColor);
        }
        JoinRings(first, first + count, count);
    }

    /// <summary>
    /// Both rings need the same number of vertices in the same order, since quad i joins equal
    /// positions. The last quad returns to vertex 0 and closes the ring.
    /// </summary>
    private void JoinRings(int inner, int outer, int count)
    {
        var indices = _painting.AddIndices(count * 6);
        for (var i = 0; i < count; i++)
        {
            var next = (i + 1) % count;
            SetQuad(indices[(i * 6)..], inner + i, outer + i, outer + next, inner + next);
        }
    }

    /// <summary>Approximates the panel's blurred shape with concentric rounded rectangles that get darker towards the middle.</summary>
    private void Shadow(ref Outline outline, Rect rect, PanelStyle style, float alpha)
    {
        const int rings = 7;
        var reach = style.Shadow * _scale;
        rect = rect.Move(new(0, -style.ShadowDrop * _scale));
        // The blur reaches as far in as out unless the panel is too small: one 20 pixels across
        // allows only 9.5 inwards.
        var inside = MathF.Min(reach, (MathF.Min(rect.Width, rect.Height) / 2) - 0.5f);
        // The rings outside have corners as round as the panel's.
        var radius = MathF.Min(style.Radius * _scale, MathF.Min(rect.Width, rect.Height) / 2);
        outline.SetRound(rect.Inset(inside - 0.5f), MathF.Max(0.5f, radius - inside + 0.5f), 5);
        var count = outline.Count;
        var vertices = _painting.AddVertices(count * rings);
        var first = _painting.VertexCount - vertices.Length;
        for (var ring = 0; ring < rings; ring++)
        {
            var part = ring / (rings - 1f);
            // Smoothstep, steepest at the panel's edge.
            var shade = 1 - (part * part * (3 - (2 * part)));
            var packed = Pack(Color.Black.Fade(style.ShadowAlpha * alpha * shade));
            // Distances count from the innermost outline. With a reach of 12 and enough room
            // inside, the rings lie at -11.5, -7.5, -3.5, 0.5, 4.5, 8.5 and 12.5 from the edge.
            for (var i = 0; i < count; i++)
                vertices[(ring * count) + i] = new(Place(outline.At(i, part * (inside + reach))), _white, packed);
        }
        var indices = _painting.AddIndices((count - 2) * 3);
        for (var i = 0; i < count - 2; i++)
            (indices[i * 3], indices[(i * 3) + 1], indices[(i * 3) + 2]) = (first, first + i + 1, first + i + 2);
        for (var ring = 1; ring < rings; ring++)
            JoinRings(first + ((ring - 1) * count), first + (ring * count), count);
    }

    /// <summary>
    /// The corners must follow each other around the quad, as both triangles share the diagonal
    /// from a to c.
    /// </summary>
    private static void SetQuad(Span<int> indices, int a, int b, int c, int d) =>
        (indices[0], indices[1], indices[2], indices[3], indices[4], indices[5]) = (a, b, c, a, c, d);
}
