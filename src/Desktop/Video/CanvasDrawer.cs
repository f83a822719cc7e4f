using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;
using Silk.NET.OpenGL;

namespace Duskroll.Desktop.Video;

/// Draws the interface: the canvases' triangles, batch after batch, and the things in space between them.
internal sealed unsafe class CanvasDrawer : IDisposable
{
    private readonly GL _gl;
    private readonly ViewDrawer _views;
    private readonly ShaderProgram _program;
    private readonly int _sizes;
    private readonly Shelf<CanvasPainting, PaintingBuffer> _paintings = new();
    private readonly Shelf<PaintPage, PageTexture> _pages = new();

    public CanvasDrawer(GL gl, ViewDrawer views)
    {
        (_gl, _views) = (gl, views);
        _program = new ShaderProgram(gl, "paint.vert", "paint.frag");
        _sizes = _program.Find("sizes");
    }

    public void Draw(Display display, long frame, float seconds)
    {
        _paintings.Sweep(frame);
        _pages.Sweep(frame);
        var paintings = display.Paintings;
        for (var i = 0; i < paintings.Count; i++)
            Draw(paintings[i], display.Width, display.Height, frame, seconds);
        _gl.Disable(EnableCap.ScissorTest);
        _gl.Disable(EnableCap.Blend);
    }

    public void Dispose()
    {
        _program.Dispose();
        _paintings.Dispose();
        _pages.Dispose();
    }

    private void Draw(CanvasPainting painting, int width, int height, long frame, float seconds)
    {
        if (!_paintings.TryGet(painting, frame, out var buffer))
            _paintings.Add(painting, buffer = new PaintingBuffer(_gl), frame);
        buffer.Upload(painting);
        var (isFlat, deepIsClear) = (false, false);
        var batches = painting.Batches;
        for (var i = 0; i < batches.Count; i++)
        {
            var batch = batches[i];
            var clip = batch.Clip.Intersect(new PixelRect(0, 0, width, height));
            if (clip.IsEmpty)
                continue;
            _gl.Enable(EnableCap.ScissorTest);
            _gl.Scissor(clip.X, clip.Y, (uint)clip.Width, (uint)clip.Height);
            if (batch.Guest is Renderer guest)
            {
                if (!deepIsClear)
                    _gl.Clear(ClearBufferMask.DepthBufferBit);
                (isFlat, deepIsClear) = (false, true);
                _views.DrawGuest(guest, width, height, seconds);
                continue;
            }
            if (!isFlat)
                BeginFlat();
            (isFlat, deepIsClear) = (true, false);
            var page = batch.Page;
            if (page != null)
                Bind(page, frame);
            _gl.Uniform4(_sizes, width, height, (float)(page?.Width ?? 1), page?.Height ?? 1);
            buffer.Draw(batch.First, batch.Count);
        }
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

    private sealed class PaintingBuffer : IDisposable
    {
        private readonly GL _gl;
        private readonly uint _array;
        private readonly uint _vertices;
        private readonly uint _indices;
        private int _version = -1;

        public PaintingBuffer(GL gl)
        {
            _gl = gl;
            _array = gl.GenVertexArray();
            _vertices = gl.GenBuffer();
            _indices = gl.GenBuffer();
            gl.BindVertexArray(_array);
            gl.BindBuffer(BufferTargetARB.ArrayBuffer, _vertices);
            gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, _indices);
            for (var i = 0u; i < 3; i++)
                gl.EnableVertexAttribArray(i);
            gl.VertexAttribPointer(0, 2, VertexAttribPointerType.Float, false, PaintVertex.Size, (void*)0);
            gl.VertexAttribPointer(1, 2, VertexAttribPointerType.Float, false, PaintVertex.Size, (void*)8);
            gl.VertexAttribPointer(2, 4, VertexAttribPointerType.UnsignedByte, true, PaintVertex.Size, (void*)16);
        }

        public void Upload(CanvasPainting painting)
        {
            if (_version == painting.Version)
                return;
            _version = painting.Version;
            _gl.BindVertexArray(_array);
            _gl.BindBuffer(BufferTargetARB.ArrayBuffer, _vertices);
            fixed (PaintVertex* data = painting.Vertices)
                _gl.BufferData(BufferTargetARB.ArrayBuffer, (nuint)(painting.Vertices.Length * PaintVertex.Size), data, BufferUsageARB.DynamicDraw);
            fixed (int* data = painting.Indices)
                _gl.BufferData(BufferTargetARB.ElementArrayBuffer, (nuint)(painting.Indices.Length * sizeof(int)), data, BufferUsageARB.DynamicDraw);
        }

        public void Draw(int first, int count)
        {
            _gl.BindVertexArray(_array);
            _gl.DrawElements(PrimitiveType.Triangles, (uint)count, DrawElementsType.UnsignedInt, (void*)(first * sizeof(int)));
        }

        public void Dispose()
        {
            _gl.DeleteVertexArray(_array);
            _gl.DeleteBuffer(_vertices);
            _gl.DeleteBuffer(_indices);
        }
    }

    private sealed class PageTexture(GL gl) : IDisposable
    {
        private readonly uint _id = gl.GenTexture();
        private (int Width, int Height) _size;

        public void Bind(PaintPage page)
        {
            gl.BindTexture(TextureTarget.Texture2D, _id);
            var isNew = _size != (page.Width, page.Height);
            if (!isNew && page.Changed.IsEmpty)
                return;
            if (isNew)
                Make(page);
            var area = isNew ? new PixelRect(0, 0, page.Width, page.Height) : page.Changed;
            gl.PixelStore(PixelStoreParameter.UnpackRowLength, page.Width);
            fixed (uint* pixels = page.Pixels)
            {
                gl.TexSubImage2D(TextureTarget.Texture2D, 0, area.X, area.Y, (uint)area.Width, (uint)area.Height,
                    PixelFormat.Rgba, PixelType.UnsignedByte, pixels + (area.Y * page.Width) + area.X);
            }
            gl.PixelStore(PixelStoreParameter.UnpackRowLength, 0);
            page.MarkUploaded();
        }

        public void Dispose() => gl.DeleteTexture(_id);

        private void Make(PaintPage page)
        {
            _size = (page.Width, page.Height);
            gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.Rgba8, (uint)page.Width, (uint)page.Height, 0,
                PixelFormat.Rgba, PixelType.UnsignedByte, null);
            gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)TextureMinFilter.Linear);
            gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, (int)TextureMagFilter.Linear);
            gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, (int)TextureWrapMode.ClampToEdge);
            gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, (int)TextureWrapMode.ClampToEdge);
        }
    }
}
