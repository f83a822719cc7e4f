/*
 * Draws laid-out text as textured quads from the glyph atlas in up to three passes, shadow,
 * outline and letters, each covering the one before. For each glyph, Glyphs works out the place,
 * gets the image from the atlas, selects its page and adds a quad. Glyphs of unrotated widgets
 * shown at GlyphScale are snapped to pixels; others are transformed and get smooth edges.
 */
using Duskroll.Engine.Text;

namespace Duskroll.Engine.Interface.Painting;

// Drawing text.
public sealed partial class Painter
{
    private enum Layer { Shadow, Outline, Letters }

    /// <summary>Draws a text from its upper left corner, scaled if it was shrunk to fit.</summary>
    internal void Text(TextLayout layout, Vector2 corner, float scale, TextStyle style, Color color)
    {
        // The x offset is negated because Glyphs subtracts the corner in mirrored widgets, so the
        // shadow falls to the same side.
        if (style.Shadow != default)
            Glyphs(
                layout,
                corner + (style.Shadow * new Vector2(_mirrored ? -1 : 1, -1)),
                scale, style, style.ShadowColor.Fade(style.ShadowColor.A * color.A), Layer.Shadow);
        if (style.Outline > 0)
            Glyphs(layout, corner, scale, style, style.OutlineColor.Fade(style.OutlineColor.A * color.A), Layer.Outline);
        Glyphs(layout, corner, scale, style, color, Layer.Letters);
    }

    private void Glyphs(TextLayout layout, Vector2 corner, float scale, TextStyle style, Color color, Layer layer)
    {
        var outline = layer == Layer.Letters ? 0 : style.Outline * scale * GlyphScale;
        var packed = Pack(color);
        var exact = _upright && GlyphScale == _scale;
        // In a mirrored widget the line moves to the mirrored place, but its letters aren't mirrored.
        var toPixels = _mirrored ? Matrix3x2.CreateScale(-1, 1) * _toPixels : _toPixels;
        foreach (var glyph in layout.Placed)
        {
            // Mirrors the glyph's middle but keeps the origin's distance from it: corner 10,
            // origin 20, middle 24 and scale 1 put the middle at -34 and the origin at -38.
            var x = _mirrored ? ((glyph.Origin.X - (2 * glyph.Middle)) * scale) - corner.X : corner.X + (glyph.Origin.X * scale);
            var origin = new Vector2(x, corner.Y - (glyph.Origin.Y * scale));
            var pixels = exact ? Vector2.Transform(origin, toPixels) : origin * GlyphScale;
            // The fraction left over in x goes to the atlas: 12.5 becomes pixel 12 and part 0.625.
            var whole = exact ? new Vector2(MathF.Floor(pixels.X + 0.125f), MathF.Round(pixels.Y)) : pixels;
            var part = exact ? Math.Clamp(pixels.X + 0.125f - whole.X, 0, 0.99f) : 0;
            var spot = _atlas.GetGlyph(glyph.Face, glyph.Glyph, glyph.Size * scale * GlyphScale, part, outline);
            if (spot.IsEmpty)
                continue;
            // Must precede the quad, as a batch has only one page.
            Use(spot.Page);
            // Glyphs between pixels need the transparent border around them for smooth edges.
            var edge = exact ? 0 : 0.5f;
            var rect = new Rect(whole.X + spot.Offset.X, whole.Y - spot.Offset.Y - spot.Height, spot.Width, spot.Height).Inset(-edge);
            // The negative height flips the image, since atlas rows run downwards.
            var texture = new Rect(spot.X - edge, spot.Y + spot.Height + edge, spot.Width + (2 * edge), -spot.Height - (2 * edge));
            // Coloured glyphs keep their own colours and only fade. A glyph's own text colour
            // applies to the letters, not to shadow or outline.
            var shade = spot.Colored ? Pack(Color.White.Fade(color.A))
                : glyph.Color is { } own && layer == Layer.Letters ? Pack(own.Fade(own.A * color.A)) : packed;
            if (exact)
                Quad(rect.Min, new(rect.X, rect.Top), rect.Max, new(rect.Right, rect.Y), texture, shade);
            else
                Quad(Turn(rect.Min), Turn(new(rect.X, rect.Top)), Turn(rect.Max), Turn(new(rect.Right, rect.Y)), texture, shade);
        }

        Vector2 Turn(Vector2 point) => Vector2.Transform(point / GlyphScale, toPixels);
    }
}
