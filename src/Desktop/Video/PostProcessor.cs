/*
 * Runs shader passes over a whole picture. Apply filters a camera's part of the picture in place,
 * reading from a copy, and Show stretches the finished picture over the window. Both go through
 * Draw, which picks the shader variant for the wanted effects and makes it on first use. For
 * motion blur, _former carries the result of one Apply to the next.
 */
using Duskroll.Engine.Drawing;
using Silk.NET.OpenGL;

namespace Duskroll.Desktop.Video;

/// <summary>Post-processing: applies camera effects, and copies the finished picture to the window.</summary>
internal sealed class PostProcessor(GL gl) : IDisposable
{
    /// <summary>
    /// Indexed by the four bits of traits, hence 16 entries.
    /// </summary>
    private readonly Program?[] _programs = new Program?[16];
    private readonly RenderTarget _copy = new(gl);
    private readonly RenderTarget _former = new(gl);
    /// <summary>
    /// OpenGL's core profile needs a bound vertex array to draw, even if the vertices have no data.
    /// </summary>
    private readonly uint _noArray = gl.GenVertexArray();
    /// <summary>
    /// Camera whose result _former holds. Cleared when that camera stops blurring, so that a later
    /// restart doesn't blend in a stale picture.
    /// </summary>
    private Camera? _moving;

    /// <summary>Strength of a camera's motion blur (x), radial blur (y) and plain blur (z).</summary>
    public static Vector3 GetEffects(Camera camera)
    {
        var strengths = Vector3.Zero;
        var components = camera.Object.Components;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is not CameraEffect { Enabled: true, Strength: > 0 } effect)
                continue;
            // The strongest effect of a kind counts, not the sum: motion blurs of 0.3 and 0.5 give
            // X 0.5.
            strengths = Vector3.Max(strengths, effect switch
            {
                MotionBlur => new(MathF.Min(effect.Strength, 0.95f), 0, 0),
                RadialBlur => new(0, effect.Strength, 0),
                _ => new(0, 0, effect.Strength),
            });
        }
        return strengths;
    }

    public void Apply(Camera camera, Vector3 effects, RenderTarget picture)
    {
        // In the effect's first frame there is no previous picture yet.
        var moves = effects.X > 0;
        // Only the effect is dropped for this frame; moves stays true, so the result is still
        // saved below for the next one.
        if (moves && (_former.Fit(picture.Width, picture.Height, 0, depth: false) || _moving != camera))
            effects.X = 0;
        if (moves)
            _moving = camera;
        else if (_moving == camera)
            _moving = null;

        _copy.Fit(picture.Width, picture.Height, 0, depth: false);
        // A shader can't reliably read the texture it is drawing into. The blit goes from Frame to
        // Resolved, so it also resolves a multisampled picture.
        Copy(picture, _copy);
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, picture.Frame);
        var part = camera.Viewport;
        gl.Viewport(
            (int)(part.X * picture.Width), (int)(part.Y * picture.Height), (uint)(part.Width * picture.Width),
            (uint)(part.Height * picture.Height));
        Draw(_copy.Texture, effects, part, picture.Width);
        if (moves)
            Copy(picture, _former);
        // Copy changes the read and draw bindings, and the next camera has to draw into the
        // picture again.
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, picture.Frame);
    }

    public void Show(RenderTarget picture, int width, int height, bool isSmoothed)
    {
        picture.Resolve();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
        gl.Viewport(0, 0, (uint)width, (uint)height);
        Draw(picture.Texture, default, new Rect(0, 0, 1, 1), width, isSmoothed);
    }

    public void Dispose()
    {
        foreach (var program in _programs)
            program?.Shader.Dispose();
        _copy.Dispose();
        _former.Dispose();
        gl.DeleteVertexArray(_noArray);
    }

    private void Draw(uint texture, Vector3 effects, Rect part, int width, bool isSmoothed = false)
    {
        var traits = (effects.X > 0 ? 1 : 0) | (effects.Y > 0 ? 2 : 0) | (effects.Z > 0 ? 4 : 0) | (isSmoothed ? 8 : 0);
        var program = _programs[traits] ??= Make(traits);
        gl.Disable(EnableCap.DepthTest);
        gl.Disable(EnableCap.Blend);
        gl.Disable(EnableCap.CullFace);
        program.Shader.Use();
        gl.Uniform4(program.Area, part.X, part.Y, part.Width, part.Height);
        gl.Uniform4(program.Amounts, effects.X, effects.Y, effects.Z, width);
        gl.ActiveTexture(TextureUnit.Texture0 + ShaderProgram.UnitOf("former"));
        gl.BindTexture(TextureTarget.Texture2D, _former.Texture);
        gl.ActiveTexture(TextureUnit.Texture0);
        gl.BindTexture(TextureTarget.Texture2D, texture);
        gl.BindVertexArray(_noArray);
        // A single triangle without vertex buffers: the vertex shader has to produce the corners
        // itself.
        gl.DrawArrays(PrimitiveType.Triangles, 0, 3);
    }

    private void Copy(RenderTarget from, RenderTarget to)
    {
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, from.Frame);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, to.Resolved);
        gl.BlitFramebuffer(
            0, 0, from.Width, from.Height, 0, 0, to.Width, to.Height, ClearBufferMask.ColorBufferBit, BlitFramebufferFilter.Nearest);
    }

    private Program Make(int traits)
    {
        string[] names = ["MOTION", "RADIAL", "BLUR", "SMOOTH"];
        // Bit n of traits switches on name n: motion and plain blur give 1 + 4 = 5, so MOTION and
        // BLUR are defined.
        var shader = new ShaderProgram(gl, "picture.vert", "picture.frag", [.. names.Where((_, bit) => (traits & (1 << bit)) != 0)]);
        return new Program(shader, shader.Find("area"), shader.Find("amounts"));
    }

    private sealed record Program(ShaderProgram Shader, int Area, int Amounts);
}
