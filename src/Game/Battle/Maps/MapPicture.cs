/*
 * Writes SVG elements one after another into a text buffer, so an element covers those before it
 * and the order of calls in Draw decides the layers. Ground and Plan each use a new instance for
 * one run of Draw, which passes paint to DrawWay or DrawArea and placed objects to DrawThing. The
 * ground also gets patches, faded edges and soft shadows, the plan solid footprints. Coordinates
 * are metres from the map's centre; north changes its sign on output because y points down in SVG.
 */
using System.Text;
using static System.FormattableString;
using static Duskroll.Battle.Maps.MapPaint;
using static Duskroll.Engine.Models.SceneryDesign;

namespace Duskroll.Battle.Maps;

/// <summary>Renders a map from above as SVG: the ground texture and the minimap. North is up.</summary>
public sealed class MapPicture
{
    private readonly StringBuilder _svg = new();
    private readonly MapDesign _map;
    /// <summary>
    /// Starts from the same value for each picture, so the patches stay the same between
    /// renderings. An extra or reordered call changes the patches after it.
    /// </summary>
    private readonly RandomSource _random = new(7);
    /// <summary>
    /// Makes the ids of clip paths unique within the picture; with a shared id, areas would be
    /// clipped to the wrong outline.
    /// </summary>
    private int _clips;

    private MapPicture(MapDesign map) => _map = map;

    /// <summary>The ground texture, with the given side in metres.</summary>
    public static Picture Ground(MapDesign map, float side) =>
        Picture.FromSvg(() => new MapPicture(map).Draw(new Vector2(side), isPlan: false), "ground");

    /// <summary>The minimap, with all objects.</summary>
    public static Picture Plan(MapDesign map) => Picture.FromSvg(() => new MapPicture(map).Draw(map.Size, isPlan: true), "plan");

    /// <summary>
    /// The viewBox keeps coordinates in metres, at four units of picture size each: 120 × 100 m
    /// give 480 × 400 and the viewBox "-60 -50 120 100".
    /// </summary>
    private string Draw(Vector2 size, bool isPlan)
    {
        var (x, y) = (-size.X / 2, -size.Y / 2);
        Write(
            $"""<svg xmlns="http://www.w3.org/2000/svg" width="{size.X * 4}" height="{size.Y * 4}" viewBox="{x} {y} {size.X} {size.Y}">""");
        Write($"""<rect x="{x}" y="{y}" width="{size.X}" height="{size.Y}" fill="{Hex(_map.Ground)}"/>""");
        if (!isPlan)
            DrawPatches(size);
        foreach (var paint in _map.Paint)
            DrawPaint(paint);
        // Comes after the paint so that roads and fields fade out too, and before the things so
        // that it doesn't cover their shadows.
        if (!isPlan)
            FadeEdges(size);
        foreach (var thing in _map.Things)
        {
            foreach (var (design, at, turn) in thing.Places())
                DrawThing(design.Type, design.Measure(), at, turn, isPlan);
        }
        // The $ is needed because Write takes a FormattableString, to which a plain string doesn't
        // convert.
        Write($"</svg>");
        return _svg.ToString();
    }

    /// <summary>Adds random patches of colour to the grass.</summary>
    private void DrawPatches(Vector2 size)
    {
        for (var i = 0; i < 260; i++)
        {
            var (x, y) = (_random.Range(-size.X / 2, size.X / 2), _random.Range(-size.Y / 2, size.Y / 2));
            var (wide, high) = (_random.Range(2f, 9f), _random.Range(1.5f, 6f));
            var color = i % 3 == 0 ? new Color(0x8A8452) : i % 3 == 1 ? new Color(0x565F38) : new Color(0x75703F);
            // The three ellipses overlap, so the opacity falls in steps from about 20% in the
            // middle (1 - 0.93³) to 7% at the rim.
            for (var ring = 3; ring > 0; ring--)
                Write(
                    $"""<ellipse cx="{x}" cy="{y}" rx="{wide * ring / 3}" ry="{high * ring / 3}" transform="rotate({i * 37 % 180} {x} {y})" fill="{Hex(color)}" fill-opacity=".07"/>""");
        }
    }

    /// <summary>Blends the texture's edges into the surrounding terrain.</summary>
    private void FadeEdges(Vector2 size)
    {
        const float Wide = 26;
        Write(
            $"""<linearGradient id="fade"><stop stop-color="{Hex(_map.Ground)}"/><stop offset="1" stop-color="{Hex(_map.Ground)}" stop-opacity="0"/></linearGradient>""");
        // Turns the strip at the left edge about the centre to reach the other edges, which fits
        // only a square, as Ground passes. With a side of 200 m the strip covers x from -100 to
        // -74.
        for (var side = 0; side < 4; side++)
            Write(
                $"""<rect x="{-size.X / 2}" y="{-size.Y / 2}" width="{Wide}" height="{size.Y}" transform="rotate({side * 90})" fill="url(#fade)"/>""");
    }

    private void DrawPaint(MapPaint paint)
    {
        var color = paint.Colour ?? UsualColor(paint.Type);
        if (paint.Width > 0)
            DrawWay(paint, color);
        else
            DrawArea(paint, color);
    }

    private void DrawWay(MapPaint paint, Color color)
    {
        var line = Points(paint.Course());
        var wide = paint.Width;
        var dark = Shade(color, 0.84f);
        // Strokes go from wide to narrow, as each hides the middle of the one before.
        switch (paint.Type)
        {
            case Surface.Road:
                Stroke(wide + 1.6f, color, 0.25f);
                Stroke(wide + 0.6f, color, 0.45f);
                Stroke(wide, color);
                // The ruts: a dark band with a lighter centre.
                Stroke(wide * 0.66f, dark, 0.8f);
                Stroke(wide * 0.4f, Color.Lerp(color, _map.Ground, 0.25f));
                break;
            case Surface.Paving:
                Stroke(wide + 0.8f, dark);
                Stroke(wide, color);
                // Seven strokes, from 0.9 to 0.06 of the width. The whole part of lane * 100 / 14
                // falls from 6 to 0, so its parity alternates the two shades.
                for (var lane = 0.9f; lane > 0; lane -= 0.14f)
                    Stroke(
                        wide * lane, (int)(lane * 100 / 14) % 2 == 0 ? color : Shade(color, 0.93f), 1, """ stroke-dasharray="1.1 .16" """);
                break;
            case Surface.Water:
                Stroke(wide + 3, new Color(0x5F5436), 0.45f);
                Stroke(wide + 1.4f, new Color(0x4D452F));
                Stroke(wide + 0.3f, new Color(0xC4CCC4), 0.6f);
                Stroke(wide, color);
                Stroke(wide * 0.5f, Shade(color, 1.16f), 0.5f);
                break;
            case Surface.Rails:
                // The widths are fixed: the paint's own width only makes it a way, and its colour
                // has no effect. The 1.5 m stroke leaves 0.125 m of the 1.75 m one on each side as
                // rails, then the dashes are repeated between them.
                Stroke(4.4f, new Color(0x6B655B));
                Stroke(2.9f, new Color(0x4A3F35), 1, """ stroke-dasharray=".32 .5" """);
                Stroke(1.75f, new Color(0x9A8F82));
                Stroke(1.5f, new Color(0x6B655B));
                Stroke(1.5f, new Color(0x4A3F35), 1, """ stroke-dasharray=".32 .5" """);
                break;
            default:
                Stroke(wide + 0.8f, color, 0.35f);
                Stroke(wide, color, 0.9f);
                break;
        }

        void Stroke(float width, Color stroke, float opacity = 1, string more = "") =>
            Write(
                $"""<path d="M{line}" fill="none" stroke-linecap="butt" stroke-linejoin="round" stroke-width="{width}" stroke="{Hex(stroke)}" stroke-opacity="{opacity}"{more}/>""");
    }

    private void DrawArea(MapPaint paint, Color color)
    {
        var outline = Points(paint.Course());
        var dark = Hex(Shade(color, 0.86f));
        // Outlines 7, 5, 3 and 1 m wide, half of each outside, let the colour of soft areas thin
        // out up to 3.5 m beyond the edge.
        for (var edge = 7; paint.IsSoft && edge > 0; edge -= 2)
            Write(
                $"""<path d="M{outline}Z" fill="none" stroke="{Hex(color)}" stroke-opacity=".16" stroke-width="{edge}" stroke-linejoin="round"/>""");
        Write(
            $"""<path d="M{outline}Z" fill="{Hex(color)}" fill-opacity="{(paint.IsSoft ? 0.72f : 1)}" stroke="{dark}" stroke-width="{(paint.IsSoft ? 0 : 0.4f)}"/>""");
        var gap = paint.Type switch { Surface.Field => 0.9f, Surface.Paving => 0.7f, Surface.Concrete => 5, _ => 0 };
        if (gap == 0)
            return;
        // Lines parallel to the first edge, clipped to the outline; paving and concrete also get cross joints.
        _clips++;
        Write($"""<clipPath id="c{_clips}"><path d="M{outline}Z"/></clipPath><g clip-path="url(#c{_clips})">""");
        // MapDesign.Check demands three corners of an area, so a first edge exists in maps that
        // were read.
        var (a, b) = (paint.Points[0], paint.Points[1]);
        var along = Vector2.Normalize(b - a);
        var across = new Vector2(-along.Y, along.X);
        // Distances count from the first corner and can be negative: for (0, 0), (10, 0), (10, 6)
        // and (-2, 6), rows lie from 0 to 6 and lines run from -2 to 10.
        var (from, to) = Extent(paint.Points, a, across);
        var (start, end) = Extent(paint.Points, a, along);
        var line = new StringBuilder();
        var row = 0;
        for (var d = from; d < to; d += gap, row++)
        {
            line.Append($"M{Point(a + (across * d) + (along * start))}L{Point(a + (across * d) + (along * end))}");
            // Odd rows start half a gap later, so that joints don't line up: in paving they are
            // 0.805 m apart and shifted by 0.35 m.
            for (var e = start + (row % 2 * gap * 0.5f); e < end && paint.Type != Surface.Field; e += gap * 1.15f)
                line.Append($"M{Point(a + (across * d) + (along * e))}L{Point(a + (across * (d + gap)) + (along * e))}");
        }
        var thick = paint.Type switch { Surface.Field => 0.4f, Surface.Paving => 0.1f, _ => 0.12f };
        Write($"""<path d="{line}" fill="none" stroke="{dark}" stroke-width="{thick}"/></g>""");
    }

    private void DrawThing(Kind type, Vector3 size, Vector2 at, float turn, bool isPlan)
    {
        var isRound = type is Kind.Tree or Kind.Pine or Kind.Bush or Kind.Rock or Kind.Well or Kind.Haystack or Kind.Barrel
            or Kind.Gravel or Kind.Windmill or Kind.DeadTree or Kind.Reeds;
        // Positive angles turn clockwise in SVG as on the map, so only y changes its sign.
        var place = Invariant($"""transform="translate({at.X:0.##} {-at.Y:0.##}) rotate({turn:0.#})" """);
        if (isPlan)
        {
            var fill = type switch
            {
                Kind.Tree or Kind.Pine or Kind.Bush => "#4C5A30",
                Kind.House or Kind.Barn or Kind.Church => "#4A342C",
                Kind.LampPost or Kind.Barrel or Kind.Crate or Kind.Signpost or Kind.Reeds => null,
                _ => "#3F3B34",
            };
            // The minimum of 0.9 m keeps thin objects visible on the minimap.
            if (fill != null)
                DrawFoot(MathF.Max(size.X, 0.9f), MathF.Max(size.Z, 0.9f), fill, 1);
            return;
        }
        // A soft shadow around the object's base.
        if (type is Kind.LampPost or Kind.Fence or Kind.Signpost or Kind.Reeds or Kind.DeadTree)
            return;
        // The opacity is that of one layer. Four add up to about 59% in the middle (1 - 0.8⁴), or
        // 45% for trees, and the outermost reaches 0.9 m beyond the base.
        var (wide, most) = type is Kind.Tree or Kind.Pine ? (size.X * 0.5f, 0.14f) : (size.X, 0.2f);
        for (var step = 1; step <= 4; step++)
            DrawFoot(wide + (step * 0.45f), (type is Kind.Tree or Kind.Pine ? wide : size.Z) + (step * 0.45f), "#1B1A12", most);

        void DrawFoot(float width, float length, string fill, float opacity)
        {
            if (isRound)
                Write($"""<ellipse {place} rx="{width / 2}" ry="{length / 2}" fill="{fill}" fill-opacity="{opacity}"/>""");
            else
                Write(
                    $"""<rect {place} x="{-width / 2}" y="{-length / 2}" width="{width}" height="{length}" rx=".3" fill="{fill}" fill-opacity="{opacity}"/>""");
        }
    }

    private static Color UsualColor(Surface type) => type switch
    {
        Surface.Road => new(0x8A7554),
        Surface.Path => new(0x84744F),
        Surface.Paving => new(0x85796A),
        Surface.Field => new(0x7D6A45),
        Surface.Meadow => new(0x74793F),
        Surface.Sand => new(0xA08A5E),
        Surface.Mud => new(0x5C4D36),
        Surface.Water => new(0x3D5560),
        Surface.Rails => new(0x6B655B),
        _ => new(0x86837A),
    };

    /// <summary>
    /// Smallest and largest signed distance from the origin along a direction, which must have
    /// length 1 to give metres.
    /// </summary>
    private static (float From, float To) Extent(List<Vector2> points, Vector2 origin, Vector2 way)
    {
        var (from, to) = (float.PositiveInfinity, float.NegativeInfinity);
        foreach (var point in points)
            (from, to) = (MathF.Min(from, Vector2.Dot(point - origin, way)), MathF.Max(to, Vector2.Dot(point - origin, way)));
        return (from, to);
    }

    private static Color Shade(Color color, float by) => new(color.R * by, color.G * by, color.B * by);

    private static string Hex(Color color) => color.ToString()[..7];

    /// <summary>
    /// Path data without the leading M, which callers add: (1, 2) and (3, 4) become "1 -2L3 -4".
    /// </summary>
    private static string Points(List<Vector2> points) => string.Join('L', points.Select(Point));

    private static string Point(Vector2 p) => Invariant($"{p.X:0.##} {-p.Y:0.##}");

    /// <summary>
    /// Formats independently of the system's language, as a decimal comma would break the numbers
    /// in SVG.
    /// </summary>
    private void Write(FormattableString text) => _svg.Append(Invariant(text));
}
