/*
 * Keeps one OpenGL texture for each engine texture in use. Get creates the item if it is missing,
 * uploads the pixels when the version differs, and then adjusts the filter to IsCheap. Upload also
 * measures the transparent border, which GetMargin hands out. Both change textures through Bind,
 * so that the units used for drawing keep their textures.
 */
using Duskroll.Engine.Drawing;
using Silk.NET.OpenGL;

namespace Duskroll.Desktop.Video;

/// <summary>GPU cache of textures: uploads new and changed ones, evicts unused ones.</summary>
internal sealed unsafe class TextureStore(GL gl) : IDisposable
{
    private readonly GpuCache<Texture, Item> _cache = new();

    /// <summary>Uses bilinear instead of trilinear filtering, which costs half as much but shows steps between mipmap levels.</summary>
    public bool IsCheap { get; set; }

    public uint Get(Texture texture, long frame)
    {
        if (!_cache.TryGet(texture, frame, out var item))
            _cache.Add(texture, item = new Item(gl, gl.GenTexture()), frame);
        // A new item starts with version -1, which leads to its first upload.
        if (item.Version != texture.Version)
            Upload(texture, item);
        // Has to follow Upload, which sets the trilinear filter and resets item.IsCheap; cheap
        // filtering is then applied again here. Textures that aren't smooth keep their nearest
        // filter.
        if (item.IsCheap != IsCheap && texture.Smooth)
        {
            item.IsCheap = IsCheap;
            Bind(item);
            gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter,
                (int)(IsCheap ? TextureMinFilter.LinearMipmapNearest : TextureMinFilter.LinearMipmapLinear));
        }
        return item.Id;
    }

    /// <summary>Width of the texture's transparent border, as a share of its size.</summary>
    public float GetMargin(Texture texture, long frame)
    {
        // Brings the item up to date first, so that the margin belongs to the current pixels.
        Get(texture, frame);
        return _cache.TryGet(texture, frame, out var item) ? item.Margin : 0;
    }

    public void Evict(long oldest) => _cache.Evict(oldest);

    public void Dispose() => _cache.Dispose();

    /// <summary>Binds to a texture unit that no shader reads, to keep the current bindings.</summary>
    private void Bind(Item item)
    {
        // ViewDrawer records what it bound to each unit and skips repeated bindings. Binding to
        // one of its units here would make that record wrong.
        gl.ActiveTexture(TextureUnit.Texture7);
        gl.BindTexture(TextureTarget.Texture2D, item.Id);
    }

    private void Upload(Texture texture, Item item)
    {
        item.Version = texture.Version;
        item.Margin = Measure(texture);
        item.IsCheap = false;
        Bind(item);
        // Reserves the top level without data, because the rows follow one at a time in reverse
        // order: with a height of 64, row 0 goes to y = 63.
        gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.Rgba8, (uint)texture.Width, (uint)texture.Height, 0,
            PixelFormat.Rgba, PixelType.UnsignedByte, null);
        // OpenGL expects the bottom row first.
        fixed (byte* pixels = texture.Pixels)
        {
            for (var row = 0; row < texture.Height; row++)
            {
                gl.TexSubImage2D(TextureTarget.Texture2D, 0, 0, texture.Height - 1 - row, (uint)texture.Width, 1,
                    PixelFormat.Rgba, PixelType.UnsignedByte, pixels + (row * texture.Width * 4));
            }
        }
        texture.MarkUploaded();
        // The smaller levels are computed from the top one, so all rows must be in place.
        gl.GenerateMipmap(TextureTarget.Texture2D);
        var wrap = (int)(texture.Repeats ? TextureWrapMode.Repeat : TextureWrapMode.ClampToEdge);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, wrap);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, wrap);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter,
            (int)(texture.Smooth ? TextureMinFilter.LinearMipmapLinear : TextureMinFilter.Nearest));
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter,
            (int)(texture.Smooth ? TextureMagFilter.Linear : TextureMagFilter.Nearest));
    }

    /// <summary>
    /// Counts the fully transparent rings from the edge inwards, up to half the shorter side, and
    /// keeps two in reserve. Ten clear rings in a 64 × 64 picture give (10 - 2) / 64 = 0.125.
    /// </summary>
    private static float Measure(Texture texture)
    {
        // Mipmaps blend neighbouring pixels.
        const int Reserve = 2;
        var (width, height, pixels) = (texture.Width, texture.Height, texture.Pixels);
        var margin = 0;
        while (margin < Math.Min(width, height) / 2 && IsClear(margin))
            margin++;
        // Dividing by the longer side keeps the share from exceeding the real border in either
        // direction. One or two clear rings count as none.
        return Math.Max(0, margin - Reserve) / (float)Math.Max(width, height);

        bool IsClear(int inwards)
        {
            for (var x = 0; x < width; x++)
            {
                if (AlphaAt(x, inwards) > 0 || AlphaAt(x, height - 1 - inwards) > 0)
                    return false;
            }
            for (var y = 0; y < height; y++)
            {
                if (AlphaAt(inwards, y) > 0 || AlphaAt(width - 1 - inwards, y) > 0)
                    return false;
            }
            return true;
        }

        byte AlphaAt(int x, int y) => pixels[(((y * width) + x) * 4) + 3];
    }

    private sealed class Item(GL gl, uint id) : IDisposable
    {
        public uint Id { get; } = id;

        public int Version { get; set; } = -1;

        public bool IsCheap { get; set; }

        public float Margin { get; set; }

        public void Dispose() => gl.DeleteTexture(Id);
    }
}
