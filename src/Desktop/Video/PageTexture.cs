/*
 * Keeps an OpenGL texture in step with a page's pixels in memory: the first Bind allocates storage
 * and sends all that was written, later ones send just the changed rectangle.
 */
using Duskroll.Engine.Interface.Painting;
using Silk.NET.OpenGL;

namespace Duskroll.Desktop.Video;

/// <summary>GPU texture of an atlas page. Uploads the changed area when bound.</summary>
internal sealed unsafe class PageTexture(GL gl) : IDisposable
{
    private readonly uint _id = gl.GenTexture();
    private bool _isMade;

    /// <summary>
    /// Binds to whichever texture unit is active, so the caller picks the unit first. Pass the same
    /// page each time: the storage keeps the first page's size.
    /// </summary>
    public void Bind(PaintPage page)
    {
        gl.BindTexture(TextureTarget.Texture2D, _id);
        if (_isMade && page.Changed.IsEmpty)
            return;
        var area = _isMade ? page.Changed : page.Written;
        if (!_isMade)
            Make(page);
        // Rows of the area lie a whole page width apart. With width 256, an area at X 10, Y 2
        // starts at pixel 522.
        gl.PixelStore(PixelStoreParameter.UnpackRowLength, page.Width);
        fixed (uint* pixels = page.Pixels)
        {
            gl.TexSubImage2D(TextureTarget.Texture2D, 0, area.X, area.Y, (uint)area.Width, (uint)area.Height,
                PixelFormat.Rgba, PixelType.UnsignedByte, pixels + (area.Y * page.Width) + area.X);
        }
        // The row length is context-wide state; left set, it would skew later uploads of tightly
        // packed rows.
        gl.PixelStore(PixelStoreParameter.UnpackRowLength, 0);
        page.MarkUploaded();
    }

    public void Dispose() => gl.DeleteTexture(_id);

    private void Make(PaintPage page)
    {
        _isMade = true;
        gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.Rgba8, (uint)page.Width, (uint)page.Height, 0,
            PixelFormat.Rgba, PixelType.UnsignedByte, null);
        // Only level 0 exists, and OpenGL's default minifying filter needs mipmaps.
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)TextureMinFilter.Linear);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, (int)TextureMagFilter.Linear);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, (int)TextureWrapMode.ClampToEdge);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, (int)TextureWrapMode.ClampToEdge);
    }
}
