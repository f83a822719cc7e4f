/*
 * Paints the interface once into a texture of the screen's size and then shows that with
 * rectangles that leave out empty areas. Begin redirects drawing and clears, the caller paints,
 * and End returns to framebuffer 0, marks the grid cells under the paintings' triangles and
 * uploads rectangles over them. Draw can then be repeated, since texture and rectangles stay as
 * they are until the next Begin. Begin and End must get the same display size, because the
 * rectangles are measured in its pixels.
 */
using System.Runtime.InteropServices;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;
using Silk.NET.OpenGL;

namespace Duskroll.Desktop.Video;

/// <summary>Caches the painted interface as one texture. Only draws those cells of it that aren't empty.</summary>
internal sealed class CanvasCache(GL gl) : IDisposable
{
    private const int Columns = 32;
    private const int Rows = 18;

    private readonly RenderTarget _picture = new(gl);
    private readonly PaintBuffer _buffer = new(gl);
    /// <summary>
    /// Stored row by row: row 2, column 5 is at 2 * 32 + 5 = 69.
    /// </summary>
    private readonly bool[] _used = new bool[Columns * Rows];
    private readonly List<PaintVertex> _vertices = [];
    private readonly List<int> _indices = [];

    /// <summary>Redirects drawing into the cache.</summary>
    public void Begin(Display display)
    {
        _picture.Fit(display.Width, display.Height, 0, depth: false);
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, _picture.Frame);
        // The scissor test also limits clearing, so a leftover clip would keep old pixels outside
        // of it.
        gl.Disable(EnableCap.ScissorTest);
        gl.ClearColor(0, 0, 0, 0);
        gl.Clear(ClearBufferMask.ColorBufferBit);
    }

    public void End(Display display)
    {
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
        Array.Clear(_used);
        for (var i = 0; i < display.Paintings.Count; i++)
            Mark(display.Paintings[i], display.Width / (float)Columns, display.Height / (float)Rows);
        Cover(display.Width / (float)Columns, display.Height / (float)Rows);
    }

    /// <summary>Draws the cached picture; the interface's shader program must be in use.</summary>
    public void Draw()
    {
        gl.BindTexture(TextureTarget.Texture2D, _picture.Texture);
        _buffer.Draw(0, _indices.Count);
    }

    public void Dispose()
    {
        _picture.Dispose();
        _buffer.Dispose();
    }

    /// <summary>
    /// Marks what each triangle's bounding box touches, which can be more than the triangle itself.
    /// At 1920 by 1080 a cell is 60 by 60 pixels, so a box from x = 50 to 130 marks columns 0 to 2.
    /// The limits keep triangles that reach off the screen inside the grid.
    /// </summary>
    private void Mark(CanvasPainting painting, float width, float height)
    {
        var vertices = painting.Vertices;
        var indices = painting.Indices;
        for (var i = 0; i + 2 < indices.Length; i += 3)
        {
            var (a, b, c) = (vertices[indices[i]].Position, vertices[indices[i + 1]].Position, vertices[indices[i + 2]].Position);
            var (min, max) = (Vector2.Min(a, Vector2.Min(b, c)), Vector2.Max(a, Vector2.Max(b, c)));
            for (var row = Math.Max(0, (int)(min.Y / height)); row <= Math.Min(Rows - 1, (int)(max.Y / height)); row++)
            {
                for (var column = Math.Max(0, (int)(min.X / width)); column <= Math.Min(Columns - 1, (int)(max.X / width)); column++)
                    _used[(row * Columns) + column] = true;
            }
        }
    }

    /// <summary>Builds one rectangle for each run of used cells in a row.</summary>
    private void Cover(float width, float height)
    {
        _vertices.Clear();
        _indices.Clear();
        for (var row = 0; row < Rows; row++)
        {
            for (var column = 0; column < Columns; column++)
            {
                if (!_used[(row * Columns) + column])
                    continue;
                var first = column;
                // Extends the run: cells 3 to 5 become one rectangle from 3 * width to 6 * width,
                // and the outer loop goes on behind it.
                while (column + 1 < Columns && _used[(row * Columns) + column + 1])
                    column++;
                AddRectangle(new Vector2(first * width, row * height), new Vector2((column + 1) * width, (row + 1) * height));
            }
        }
        // The spans point into the lists' own storage, so the lists must not change during the
        // upload.
        _buffer.Upload(CollectionsMarshal.AsSpan(_vertices), CollectionsMarshal.AsSpan(_indices));
    }

    private void AddRectangle(Vector2 min, Vector2 max)
    {
        var at = _vertices.Count;
        // Position on the screen and in the picture are the same, as both have the same size.
        foreach (var corner in (ReadOnlySpan<Vector2>)[min, new(min.X, max.Y), max, new(max.X, min.Y)])
            _vertices.Add(new PaintVertex(corner, corner, uint.MaxValue));
        _indices.AddRange([at, at + 1, at + 2, at, at + 2, at + 3]);
    }
}
