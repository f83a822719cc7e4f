using System.Runtime.CompilerServices;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;
using Silk.NET.OpenGL;

namespace Duskroll.Desktop.Video;

/// <summary>Draws the interface: the canvases' triangles, batch after batch, and the things in space between them. While nothing
/// changes, one kept picture of all of it serves.</summary>
internal sealed class CanvasDrawer : IDisposable
{
    // So many frames without a change make it worth while to keep a picture.
    private const int CalmFrames = 4;

    private readonly GL _gl;
    private readonly ViewDrawer _views;
    private readonly ShaderProgram _program;
    private readonly int _sizes;
    private readonly Shelf<CanvasPainting, PaintBuffer> _paintings = new();
    private readonly Shelf<PaintPage, PageTexture> _pages = new();
    private readonly CanvasLayer _layer;
    private readonly GuestPicture _guests;
    private int _lastLook;
    private int _calm;
    private int _samples;

    public CanvasDrawer(GL gl, ViewDrawer views)
    {
        (_gl, _views) = (gl, views);
        _program = new ShaderProgram(gl, "paint.vert", "paint.frag");
        _sizes = _program.Find("sizes");
        _layer = new CanvasLayer(gl);
        _guests = new GuestPicture(gl);
    }

    public void Draw(Display display, int samples, long frame, float seconds)
    {
        _samples = samples;
        var look = GetLook(display);
        _calm = look != null && look == _lastLook ? _calm + 1 : 0;
        _lastLook = look ?? 0;
        if (_calm == CalmFrames)
        {
            _layer.Begin(display);
            DrawAll(display, frame, seconds);
            _layer.End(display);
        }
        if (_calm < CalmFrames)
        {
            DrawAll(display, frame, seconds);
        }
        else if (display.Paintings.Count > 0)
        {
            BeginFlat();
            _gl.Uniform4(_sizes, display.Width, display.Height, (float)display.Width, display.Height);
            _layer.Draw();
        }
        _gl.Disable(EnableCap.Blend);
    }

    public void Sweep(long oldest)
    {
        _paintings.Sweep(oldest);
        _pages.Sweep(oldest);
    }

    public void Dispose()
    {
        _program.Dispose();
        _paintings.Dispose();
        _pages.Dispose();
        _layer.Dispose();
        _guests.Dispose();
    }

    /// <summary>A number that changes with whatever is painted; none while there are things in space, which may move unseen.</summary>
    private static int? GetLook(Display display)
    {
        var look = new HashCode();
        look.Add(display.Width);
        look.Add(display.Height);
        for (var i = 0; i < display.Paintings.Count; i++)
        {
            var painting = display.Paintings[i];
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
        if (buffer.Version != painting.Version)
            buffer.Upload(painting.Vertices, painting.Indices);
        buffer.Version = painting.Version;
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

    /// <summary>Draws the things in space from this batch on, as far as they share a clip and fade alike; answers the last one's
    /// place.</summary>
    private int DrawGuests(IReadOnlyList<PaintBatch> batches, int first, int width, int height, float seconds)
    {
        var alpha = batches[first].Alpha;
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
            _guests.End();
            BeginFlat();
            _gl.Uniform4(_sizes, width, height, (float)width, height);
            _guests.Draw(alpha);
        }
        return last;
    }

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
