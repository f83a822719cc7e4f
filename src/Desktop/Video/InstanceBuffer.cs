/*
 * Collects world matrices in an array, sends them to the GPU together and draws ranges of them as
 * instances. The order is Begin, Add for each instance, one Upload, then Draw with positions
 * counted in the order of adding. Matrices added after Upload don't reach the GPU until the next
 * one.
 */
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Duskroll.Desktop.Video;

/// <summary>Buffer with the world matrices of drawn instances.</summary>
internal sealed unsafe class InstanceBuffer(GL gl) : IDisposable
{
    private readonly uint _buffer = gl.GenBuffer();
    private Place[] _places = new Place[512];
    private int _count;

    public void Begin() => _count = 0;

    public void Add(in Matrix4x4 world)
    {
        if (_count == _places.Length)
            Array.Resize(ref _places, _count * 2);
        // Keeps three columns, 48 bytes instead of 64, as the fourth is always (0, 0, 0, 1) in an
        // affine matrix.
        _places[_count++] = new Place(
            new Vector4(world.M11, world.M21, world.M31, world.M41),
            new Vector4(world.M12, world.M22, world.M32, world.M42),
            new Vector4(world.M13, world.M23, world.M33, world.M43));
    }

    public void Upload()
    {
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, _buffer);
        fixed (Place* data = _places)
            gl.BufferData(BufferTargetARB.ArrayBuffer, (nuint)(_count * sizeof(Place)), data, BufferUsageARB.StreamDraw);
    }

    /// <summary>Draws instances of a submesh with a range of the matrices.</summary>
    public void Draw(MeshBuffer mesh, int firstIndex, int indices, int firstPlace, int places)
    {
        // Must come first, because the vertex array records the pointers set below.
        mesh.Bind();
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, _buffer);
        // The range is chosen by moving the pointers: for firstPlace 10 the three rows start at
        // bytes 480, 496 and 512.
        var at = firstPlace * sizeof(Place);
        for (var row = 0u; row < 3; row++)
            gl.VertexAttribPointer(5 + row, 4, VertexAttribPointerType.Float, false, (uint)sizeof(Place), (void*)(at + ((int)row * 16)));
        gl.DrawElementsInstanced(
            PrimitiveType.Triangles, (uint)indices, DrawElementsType.UnsignedInt, (void*)(firstIndex * sizeof(int)), (uint)places);
    }

    public void Dispose() => gl.DeleteBuffer(_buffer);

    [StructLayout(LayoutKind.Sequential)]
    private readonly record struct Place(Vector4 X, Vector4 Y, Vector4 Z);
}
