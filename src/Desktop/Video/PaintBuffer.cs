/*
 * Holds a vertex array with its vertex and index buffers. The constructor records the vertex
 * layout once; Upload then replaces the contents of both buffers, and Draw renders a range of the
 * indices. Version is the caller's to set, as Upload doesn't touch it.
 */
using Duskroll.Engine.Interface.Painting;
using Silk.NET.OpenGL;

namespace Duskroll.Desktop.Video;

/// <summary>GPU buffers of a canvas's triangles.</summary>
internal sealed unsafe class PaintBuffer : IDisposable
{
    private readonly GL _gl;
    private readonly uint _array;
    private readonly uint _vertices;
    private readonly uint _indices;

    public PaintBuffer(GL gl)
    {
        _gl = gl;
        _array = gl.GenVertexArray();
        _vertices = gl.GenBuffer();
        _indices = gl.GenBuffer();
        // The vertex array records the index buffer bound while it is current, and each attribute
        // records the current array buffer, so these bindings must precede the pointers.
        gl.BindVertexArray(_array);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, _vertices);
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, _indices);
        for (var i = 0u; i < 3; i++)
            gl.EnableVertexAttribArray(i);
        gl.VertexAttribPointer(0, 2, VertexAttribPointerType.Float, false, PaintVertex.Size, (void*)0);
        gl.VertexAttribPointer(1, 2, VertexAttribPointerType.Float, false, PaintVertex.Size, (void*)8);
        // Normalised bytes: 255 arrives in the shader as 1.
        gl.VertexAttribPointer(2, 4, VertexAttribPointerType.UnsignedByte, true, PaintVertex.Size, (void*)16);
    }

    /// <summary>Version of the uploaded painting.</summary>
    public int Version { get; set; } = -1;

    public void Upload(ReadOnlySpan<PaintVertex> vertices, ReadOnlySpan<int> indices)
    {
        // Must come first: the index buffer's binding belongs to the vertex array, so the second
        // BufferData would otherwise fill another array's indices.
        _gl.BindVertexArray(_array);
        _gl.BindBuffer(BufferTargetARB.ArrayBuffer, _vertices);
        fixed (PaintVertex* data = vertices)
            _gl.BufferData(BufferTargetARB.ArrayBuffer, (nuint)(vertices.Length * PaintVertex.Size), data, BufferUsageARB.DynamicDraw);
        fixed (int* data = indices)
            _gl.BufferData(BufferTargetARB.ElementArrayBuffer, (nuint)(indices.Length * sizeof(int)), data, BufferUsageARB.DynamicDraw);
    }

    /// <summary>
    /// Both arguments count indices, not triangles: first 6 becomes byte offset 24.
    /// </summary>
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
