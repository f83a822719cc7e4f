/*
 * Renders pictures into square textures on first request and returns the same texture afterwards.
 * Plain and outlined versions are cached separately, and a one-pixel tone is derived from the
 * plain version. Rendering yields packed pixels with premultiplied colour; the outline is added in
 * that form, and only then are the pixels converted to separate bytes with straight colour. A null
 * picture gives a null texture.
 */
using Duskroll.Engine.Drawing;

namespace Duskroll.Core.Assets;

/// <summary>Cache of the textures that are rendered from patterns and decals, for tanks.</summary>
public sealed class PaintTextures
{
    /// <summary>
    /// The outline code derives rows and columns from this width, so it works only on pixels
    /// rendered at this size.
    /// </summary>
    private const int Size = 256;

    /// <summary>Width of a decal's outline, in pixels.</summary>
    private const int Rim = 8;

    private static readonly Color _rimColor = new(0x12171C);

    private readonly Dictionary<(Picture Picture, bool HasRim), Texture> _made = [];
    private readonly Dictionary<Picture, Texture> _tones = [];

    public static PaintTextures Current => Host.Current.Get<PaintTextures>();

    public Texture? Of(Picture? picture) => Of(picture, hasRim: false);

    /// <summary>Texture with a dark outline, so that a white decal is visible on white paint.</summary>
    public Texture? OfDecal(Picture? picture) => Of(picture, hasRim: true);

    /// <summary>Texture of a single pixel with the picture's mean colour.</summary>
    public Texture? ToneOf(Picture? picture)
    {
        // Asking for a tone also makes and caches the full plain texture, because the mean is
        // taken from its pixels.
        if (Of(picture) is not { } texture)
            return null;
        if (!_tones.TryGetValue(picture!, out var tone))
            _tones[picture!] = tone = new Texture(1, 1, FindMean(texture.Pixels), texture.Name);
        return tone;
    }

    private static byte[] FindMean(byte[] pixels)
    {
        // Colours are weighted by alpha, so transparent pixels don't darken the mean: red 200 at
        // alpha 255 beside an empty pixel still gives 200.
        var (sums, opacity) = (new long[3], 0L);
        for (var i = 0; i < pixels.Length; i += 4)
        {
            for (var part = 0; part < 3; part++)
                sums[part] += pixels[i + part] * pixels[i + 3];
            opacity += pixels[i + 3];
        }
        // The length is four times the pixel count, so the last value is the mean alpha: 255 and 0
        // give 255 * 4 / 8 = 127. A fully transparent picture returns early, as there is no weight
        // to divide by.
        return opacity == 0 ? new byte[4]
            : [(byte)(sums[0] / opacity), (byte)(sums[1] / opacity), (byte)(sums[2] / opacity), (byte)(opacity * 4 / pixels.Length)];
    }

    private Texture? Of(Picture? picture, bool hasRim)
    {
        if (picture == null)
            return null;
        if (!_made.TryGetValue((picture, hasRim), out var texture))
            _made[(picture, hasRim)] = texture = Make(picture, hasRim);
        return texture;
    }

    private static Texture Make(Picture picture, bool hasRim)
    {
        var painted = picture.Render(Size, Size);
        if (hasRim)
            painted = AddRim(painted);
        var pixels = new byte[painted.Length * 4];
        for (var i = 0; i < painted.Length; i++)
        {
            // Alpha is the top byte and red the lowest. Dividing by alpha undoes the
            // premultiplication: a stored 64 at alpha 128 becomes 64 * 255 / 128 = 127. Pixels
            // with alpha 0 keep colour 0, which avoids a division by zero.
            var alpha = painted[i] >> 24;
            for (var part = 0; part < 3 && alpha > 0; part++)
                pixels[(i * 4) + part] = (byte)Math.Min(255, ((painted[i] >> (part * 8)) & 255) * 255 / alpha);
            pixels[(i * 4) + 3] = (byte)alpha;
        }
        return new Texture(Size, Size, pixels, picture.Path);
    }

    private static uint[] AddRim(uint[] painted)
    {
        var rimmed = new uint[painted.Length];
        for (var i = 0; i < painted.Length; i++)
        {
            // The outline lies beneath the picture and fills only the coverage that is left. At
            // alpha 55 beside an opaque pixel, 200 is open and the outline takes all of it, for a
            // total of 255. The sum can't exceed 255, so alpha doesn't overflow. Opaque pixels
            // skip the costly search.
            var open = 255 - (painted[i] >> 24);
            var part = open == 0 ? 0 : open * FindAlpha(painted, i % Size, i / Size) / 255;
            rimmed[i] = painted[i] + (part << 24)
                + ((uint)(_rimColor.B * part) << 16) + ((uint)(_rimColor.G * part) << 8) + (uint)(_rimColor.R * part);
        }
        return rimmed;
    }

    /// <summary>Highest alpha within the outline's width around a pixel.</summary>
    private static uint FindAlpha(uint[] painted, int x, int y)
    {
        var most = 0u;
        for (var row = Math.Max(0, y - Rim); row <= Math.Min(Size - 1, y + Rim); row++)
        {
            // Half the width of a circle at this row, which makes the outline round: 8 columns in
            // the pixel's own row, 6 at a distance of 5 rows and 0 at 8.
            var reach = (int)MathF.Sqrt((Rim * Rim) - ((row - y) * (row - y)));
            // Stops at 255, since no alpha can be higher.
            for (var column = Math.Max(0, x - reach); column <= Math.Min(Size - 1, x + reach) && most < 255; column++)
                most = Math.Max(most, painted[(row * Size) + column] >> 24);
        }
        return most;
    }
}
