/*
 * Wraps framebuffers for drawing off screen and reading the result as a texture. Fit has to be
 * called first and rebuilds everything when the size or sample count changes. Without
 * multisampling, Frame and Resolved are the same framebuffer, so drawing lands in Texture
 * directly. With it, drawing goes to renderbuffers behind Frame, and Texture is current only after
 * Resolve or another blit.
 */
using Silk.NET.OpenGL;

namespace Duskroll.Desktop.Video;

/// <summary>An off-screen render target, optionally multisampled.</summary>
internal sealed unsafe class RenderTarget(GL gl) : IDisposable
{
    /// <summary>
    /// What the GPU objects were made for; the default value means that there are none.
    /// </summary>
    private (int Width, int Height, int Samples) _made;
    private uint _color;
    private uint _depth;
    private uint _sampledColor;
    private uint _sampledFrame;

    /// <summary>Framebuffer to draw into.</summary>
    public uint Frame => _made.Samples > 0 ? _sampledFrame : Resolved;

    /// <summary>Framebuffer of <see cref="Texture"/>, without multisampling.</summary>
    public uint Resolved { get; private set; }

    public uint Texture => _color;

    public int Width => _made.Width;

    public int Height => _made.Height;

    /// <summary>Recreates the target if the size or the number of samples has changed. Returns whether it did.</summary>
    public bool Fit(int width, int height, int samples, bool depth = true)
    {
        // The depth argument isn't compared, so a caller should keep it the same for a target. A
        // size of 0 x 0 without samples equals the unmade state and creates nothing.
        if ((width, height, samples) == _made)
            return false;
        Dispose();
        // Set after Dispose, which clears it, and before Attach, which takes its size and samples
        // from it.
        _made = (width, height, samples);
        _color = gl.GenTexture();
        gl.ActiveTexture(TextureUnit.Texture0);
        gl.BindTexture(TextureTarget.Texture2D, _color);
        gl.TexImage2D(
            TextureTarget.Texture2D, 0, InternalFormat.Rgba8, (uint)width, (uint)height, 0, PixelFormat.Rgba, PixelType.UnsignedByte, null);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)TextureMinFilter.Linear);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, (int)TextureMagFilter.Linear);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, (int)TextureWrapMode.ClampToEdge);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, (int)TextureWrapMode.ClampToEdge);
        Resolved = gl.GenFramebuffer();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, Resolved);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, _color, 0);
        if (samples > 0)
        {
            _sampledFrame = gl.GenFramebuffer();
            gl.BindFramebuffer(FramebufferTarget.Framebuffer, _sampledFrame);
            _sampledColor = Attach(FramebufferAttachment.ColorAttachment0, InternalFormat.Rgba8);
        }
        // Joins the framebuffer bound last: the multisampled one if there is one, otherwise
        // Resolved.
        if (depth)
            _depth = Attach(FramebufferAttachment.DepthAttachment, InternalFormat.DepthComponent24);
        return true;
    }

    /// <summary>Resolves the samples into the texture.</summary>
    public void Resolve()
    {
        if (_made.Samples == 0)
            return;
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, _sampledFrame);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, Resolved);
        // The blit merges each pixel's samples into one colour. OpenGL requires equal areas on
        // both sides for this.
        gl.BlitFramebuffer(0, 0, Width, Height, 0, 0, Width, Height, ClearBufferMask.ColorBufferBit, BlitFramebufferFilter.Nearest);
    }

    public void Dispose()
    {
        // Nothing to delete before the first Fit or after an earlier Dispose.
        if (_made == default)
            return;
        gl.DeleteFramebuffer(Resolved);
        // Zero where multisampling is off; OpenGL ignores the deletion of name 0, so optional
        // objects need no check.
        gl.DeleteFramebuffer(_sampledFrame);
        gl.DeleteTexture(_color);
        gl.DeleteRenderbuffer(_depth);
        gl.DeleteRenderbuffer(_sampledColor);
        (_depth, _sampledColor, _sampledFrame, _made) = (0, 0, 0, default);
    }

    private uint Attach(FramebufferAttachment place, InternalFormat format)
    {
        var buffer = gl.GenRenderbuffer();
        gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, buffer);
        // With zero samples this makes an ordinary renderbuffer, so both kinds of target can share
        // the method.
        gl.RenderbufferStorageMultisample(RenderbufferTarget.Renderbuffer, (uint)_made.Samples, format, (uint)Width, (uint)Height);
        gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, place, RenderbufferTarget.Renderbuffer, buffer);
        return buffer;
    }
}
