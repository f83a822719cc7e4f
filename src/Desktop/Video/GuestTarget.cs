/*
 * Gathers 3D objects in a picture of their own and lays it over the canvas as one rectangle. The
 * order is Begin, the objects, End, then Draw, which shows the texture that End has resolved. As
 * the opacity applies to the finished picture, objects that overlap don't shine through each
 * other.
 */
using Duskroll.Engine.Interface.Painting;
using Silk.NET.OpenGL;

namespace Duskroll.Desktop.Video;

/// <summary>Render target for 3D objects on a canvas, which gives them anti-aliasing and a common opacity.</summary>
internal sealed class GuestTarget(GL gl) : IDisposable
{
    private readonly RenderTarget _picture = new(gl);
    private readonly PaintBuffer _square = new(gl);
    /// <summary>
    /// What the uploaded rectangle was made for; it is uploaded again only when this changes.
    /// </summary>
    private (int Width, int Height, float Alpha) _drawn;

    public void Begin(int width, int height, int samples)
    {
        _picture.Fit(width, height, samples);
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, _picture.Frame);
        gl.ClearColor(0, 0, 0, 0);
        gl.Clear(ClearBufferMask.ColorBufferBit | ClearBufferMask.DepthBufferBit);
    }

    public void End()
    {
        _picture.Resolve();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
    }

    /// <summary>Draws the picture; the interface's shader program must be in use.</summary>
    public void Draw(float alpha)
    {
        var (width, height) = (_picture.Width, _picture.Height);
        if (_drawn != (width, height, alpha))
        {
            _drawn = (width, height, alpha);
            Vector2[] corners = [new(0, 0), new(0, height), new(width, height), new(width, 0)];
            // Repeats the opacity in all four bytes, since colours are premultiplied: 0.5 rounds
            // to 128, which gives 0x80808080.
            var color = (uint)MathF.Round(alpha * byte.MaxValue) * 0x01010101;
            _square.Upload([.. corners.Select(corner => new PaintVertex(corner, corner, color))], [0, 1, 2, 0, 2, 3]);
        }
        gl.BindTexture(TextureTarget.Texture2D, _picture.Texture);
        _square.Draw(0, 6);
    }

    public void Dispose()
    {
        _picture.Dispose();
        _square.Dispose();
    }
}
