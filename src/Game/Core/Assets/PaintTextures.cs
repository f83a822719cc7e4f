using Duskroll.Engine.Drawing;

namespace Duskroll.Core.Assets;

/// <summary>The pictures of patterns and decals as tanks wear them. Each is painted once.</summary>
public sealed class PaintTextures
{
    private const int Size = 256;

    private readonly Dictionary<Picture, Texture> _made = [];

    public static PaintTextures Current => Host.Current.Get<PaintTextures>();

    public Texture? Of(Picture? picture)
    {
        if (picture == null)
            return null;
        if (!_made.TryGetValue(picture, out var texture))
            _made[picture] = texture = Make(picture);
        return texture;
    }

    private static Texture Make(Picture picture)
    {
        var painted = picture.Render(Size, Size);
        var pixels = new byte[painted.Length * 4];
        for (var i = 0; i < painted.Length; i++)
        {
            var alpha = painted[i] >> 24;
            for (var part = 0; part < 3 && alpha > 0; part++)
                pixels[(i * 4) + part] = (byte)Math.Min(255, ((painted[i] >> (part * 8)) & 255) * 255 / alpha);
            pixels[(i * 4) + 3] = (byte)alpha;
        }
        return new Texture(Size, Size, pixels, picture.Path);
    }
}
