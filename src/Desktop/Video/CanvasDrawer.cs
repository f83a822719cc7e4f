/*
 * Draws the display's paintings, or a cached picture of them once they have stayed the same for
 * some frames. Draw hashes what is painted, counts calm frames and then paints directly, fills the
 * CanvasCache or just shows it. Painting goes through the batches in order, each within its clip;
 * runs of 3D guests go to the ViewDrawer, by way of a GuestTarget if they need anti-aliasing or
 * opacity. Vertex buffers and page textures live in two GpuCaches, stamped with the frame of their
 * last use for Evict.
 */
using System.Runtime.CompilerServices;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;
using Silk.NET.OpenGL;

namespace Duskroll.Desktop.Video;

/// <summary>Draws the interface: the canvases' batches of triangles, and the 3D objects between them. While nothing changes, a cached
/// picture is drawn.</summary>
internal sealed class CanvasDrawer : IDisposable
{
    // Number of unchanged frames after which the interface is cached.
    private const int CalmFrames = 4;

    private readonly GL _gl;
    private readonly ViewDrawer _views;
    private readonly ShaderProgram _program;
    private readonly int _sizes;
    private readonly GpuCache<CanvasPainting, PaintBuffer> _paintings = new();
    private readonly GpuCache<PaintPage, PageTexture> _pages = new();
    private readonly CanvasCache _cache;
    private readonly GuestTarget _guests;
    private int _lastLook;
    private int _calm;
    /// <summary>
    /// Set at the start of Draw, for DrawGuests.
    /// </summary>
    private int _samples;

    public CanvasDrawer(GL gl, ViewDrawer views)
    {
        (_gl, _views) = (gl, views);
        _program = new ShaderProgram(gl, "paint.vert", "paint.frag");
        _sizes = _program.Find("sizes");
        _cache = new CanvasCache(gl);
        _guests = new GuestTarget(gl);
    }

    public void Draw(Display display, int samples, long frame, float seconds)
    {
        _samples = samples;
        var look = GetLook(display);
        // A new look or a guest restarts the count. If the look changes in frame 10 and then
        // stays, _calm is 0 in frame 10 and 4 in frame 14, the first that uses the cache.
        _calm = look != null && look == _lastLook ? _calm + 1 : 0;
        _lastLook = look ?? 0;
        // Tests for equality because the count goes on rising: the cache is filled once per calm
        // period and only shown after that.
        if (_calm == CalmFrames)
        {
            _cache.Begin(display);
            DrawAll(display, frame, seconds);
            _cache.End(display);
        }
        if (_calm < CalmFrames)
        {
            DrawAll(display, frame, seconds);
        }
        else if (display.Paintings.Count > 0)
        {
            BeginFlat();
            // The first pair is the size of the target, the second that of the texture; here both
            // are the screen's.
            _gl.Uniform4(_sizes, display.Width, display.Height, (float)display.Width, display.Height);
            _cache.Draw();
        }
        _gl.Disable(EnableCap.Blend);
    }

    /// <summary>
    /// While the cached picture is shown, DrawAll doesn't run and nothing is stamped, so buffers
    /// and textures in use before may be dropped. The next DrawAll creates them again.
    /// </summary>
    public void Evict(long oldest)
    {
        _paintings.Evict(oldest);
        _pages.Evict(oldest);
    }

    public void Dispose()
    {
        _program.Dispose();
        _paintings.Dispose();
        _pages.Dispose();
        _cache.Dispose();
        _guests.Dispose();
    }

    /// <summary>Hash of everything that is painted; null when there are 3D objects, whose changes aren't tracked.</summary>
    private static int? GetLook(Display display)
    {
        var look = new HashCode();
        look.Add(display.Width);
        look.Add(display.Height);
        for (var i = 0; i < display.Paintings.Count; i++)
        {
            var painting = display.Paintings[i];
            // Uses identity, so that replacing a painting by another with the same version counts
            // as a change.
            look.Add(RuntimeHelpers.GetHashCode(painting));
            look.Add(painting.Version);
            for (var j = 0; j < painting.Batches.Count; j++)
            {
                if (painting.Batches[j].Guest != null)
                    return null;
            }
        }
        return look.ToHashCode();
    }

    private void DrawAll(Display display, long frame, float seconds)
    {
        for (var i = 0; i < display.Paintings.Count; i++)
            Draw(display.Paintings[i], display.Width, display.Height, frame, seconds);
        _gl.Disable(EnableCap.ScissorTest);
    }

    private void Draw(CanvasPainting painting, int width, int height, long frame, float seconds)
    {
        if (!_paintings.TryGet(painting, frame, out var buffer))
            _paintings.Add(painting, buffer = new PaintBuffer(_gl), frame);
        // Vertices are sent again only when the painting's version has changed.
        if (buffer.Version != painting.Version)
            buffer.Upload(painting.Vertices, painting.Indices);
        buffer.Version = painting.Version;
        // True while the state from BeginFlat holds. Drawing guests changes that state, so the
        // next flat batch must set it again.
        var isFlat = false;
        var batches = painting.Batches;
        for (var i = 0; i < batches.Count; i++)
        {
            var batch = batches[i];
            var clip = batch.Clip.Intersect(new PixelRect(0, 0, width, height));
            if (clip.IsEmpty)
                continue;
            _gl.Enable(EnableCap.ScissorTest);
            _gl.Scissor(clip.X, clip.Y, (uint)clip.Width, (uint)clip.Height);
            if (batch.Guest != null)
            {
                // Skips the guests that were drawn together: if batches 3 to 5 form a run, this
                // returns 5 and the loop continues with 6.
                i = DrawGuests(batches, i, width, height, seconds);
                isFlat = false;
                continue;
            }
            if (!isFlat)
                BeginFlat();
            isFlat = true;
            if (batch.Page is not { } page)
                continue;
            Bind(page, frame);
            _gl.Uniform4(_sizes, width, height, (float)page.Width, page.Height);
            buffer.Draw(batch.First, batch.Count);
        }
    }

    /// <summary>Draws consecutive 3D objects that share a clip and an opacity. Returns the index of the last one.</summary>
    private int DrawGuests(IReadOnlyList<PaintBatch> batches, int first, int width, int height, float seconds)
    {
        var alpha = batches[first].Alpha;
        // Opaque guests without multisampling are drawn directly. They need a cleared depth
        // buffer, or depths left from earlier drawing could hide them. The scissor test set by the
        // caller limits that clear to the guests' clip.
        var isApart = _samples > 0 || alpha < 1;
        if (isApart)
            _guests.Begin(width, height, _samples);
        else
            _gl.Clear(ClearBufferMask.DepthBufferBit);
        var last = first;
        for (var i = first; i < batches.Count && batches[i].Guest != null && batches[i].Clip == batches[first].Clip
            && batches[i].Alpha == alpha; i++)
        {
            last = i;
            if (batches[i].Guest is Renderer guest)
                _views.DrawGuest(guest, width, height, seconds);
        }
        if (isApart)
        {
            // Returns to framebuffer 0. This can't interrupt the filling of the cache, since a
            // display with guests never gets calm.
            _guests.End();
            BeginFlat();
            _gl.Uniform4(_sizes, width, height, (float)width, height);
            _guests.Draw(alpha);
        }
        return last;
    }

    /// <summary>
    /// Without depth test and culling, later batches cover earlier ones and the winding doesn't
    /// matter. The blending expects colours already multiplied by their alpha: (0.5, 0, 0, 0.5)
    /// over white gives (1, 0.5, 0.5). The program must be in use before a caller sets the sizes
    /// uniform.
    /// </summary>
    private void BeginFlat()
    {
        _program.Use();
        _gl.ActiveTexture(TextureUnit.Texture0);
        _gl.Disable(EnableCap.DepthTest);
        _gl.Disable(EnableCap.CullFace);
        _gl.Enable(EnableCap.Blend);
        _gl.BlendFunc(BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
    }

    private void Bind(PaintPage page, long frame)
    {
        if (!_pages.TryGet(page, frame, out var texture))
            _pages.Add(page, texture = new PageTexture(_gl), frame);
        texture.Bind(page);
    }
}
