/*
 * Holds a mesh on the GPU as a vertex buffer, an index buffer and a vertex array that describes
 * them. The constructor sets up the layout once, and Upload fills the buffers, merging the mesh's
 * separate arrays into corners of 36 bytes. Callers compare Version with the mesh's to see whether
 * to upload again. InstanceBuffer binds the array and adds the pointers for its matrices.
 */
using System.Runtime.InteropServices;
using Duskroll.Engine.Drawing;
using Silk.NET.OpenGL;

namespace Duskroll.Desktop.Video;

/// <summary>GPU buffers of a mesh.</summary>
internal sealed unsafe class MeshBuffer : IDisposable
{
    private readonly GL _gl;
    private readonly uint _array;
    private readonly uint _vertices;
    private readonly uint _indices;

    public MeshBuffer(GL gl, int id)
    {
        (_gl, Id) = (gl, id);
        _array = gl.GenVertexArray();
        _vertices = gl.GenBuffer();
        _indices = gl.GenBuffer();
        gl.BindVertexArray(_array);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, _vertices);
        // The vertex array remembers this binding, so it must be bound already.
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, _indices);
        var size = (uint)sizeof(Corner);
        // The offsets must match the fields of Corner: 0, 12, 16, 24 and 32.
        Attribute(0, 3, VertexAttribPointerType.Float, false, 0);
        Attribute(1, 4, VertexAttribPointerType.Int2101010Rev, true, 12);
        Attribute(2, 2, VertexAttribPointerType.Float, false, 16);
        Attribute(3, 2, VertexAttribPointerType.Float, false, 24);
        Attribute(4, 4, VertexAttribPointerType.UnsignedByte, true, 32);
        // Attributes 5 to 7 advance once per instance, not per vertex; InstanceBuffer.Draw sets
        // their pointers.
        for (var row = 5u; row < 8; row++)
        {
            gl.EnableVertexAttribArray(row);
            gl.VertexAttribDivisor(row, 1);
        }

        void Attribute(uint index, int parts, VertexAttribPointerType type, bool normalized, int offset)
        {
            gl.EnableVertexAttribArray(index);
            gl.VertexAttribPointer(index, parts, type, normalized, size, (void*)offset);
        }
    }

    /// <summary>Small id for sorting.</summary>
    public int Id { get; }

    /// <summary>
    /// Stays -1 until the first Upload.
    /// </summary>
    public int Version { get; private set; } = -1;

    /// <summary>
    /// Number of indices, not of vertices; 0 for a rejected mesh.
    /// </summary>
    public int Count { get; private set; }

    public void Bind() => _gl.BindVertexArray(_array);

    public void Upload(Mesh mesh, ref Corner[] scratch)
    {
        // Set before the check, so that a rejected mesh isn't checked and logged again until it
        // changes.
        Version = mesh.Version;
        var count = mesh.Vertices.Length;
        if (!IsSound(mesh.Triangles, count))
        {
            Log.Error($"{mesh} has triangles with corners that are not there; it is not drawn");
            Count = 0;
            return;
        }
        // At least doubles, so that slowly growing meshes don't allocate each time: 5000 vertices
        // turn 4096 into 8192. The caller keeps the new array through the ref.
        if (scratch.Length < count)
            scratch = new Corner[Math.Max(count, scratch.Length * 2)];
        var (normals, uvs, uvs2, colors) = (mesh.Normals, mesh.Uvs, mesh.Uvs2, mesh.Colors);
        for (var i = 0; i < count; i++)
        {
            // Missing or short arrays are filled up: normals point upwards and colours are white.
            scratch[i] = new Corner
            {
                Position = mesh.Vertices[i],
                Normal = i < normals.Length ? Pack(normals[i]) : Pack(Vector3.UnitY),
                Uv = i < uvs.Length ? uvs[i] : default,
                // Coordinates outside of the decal, so that none is shown.
                Uv2 = i < uvs2.Length ? uvs2[i] : new Vector2(-1),
                Color = i < colors.Length ? colors[i].Bytes : uint.MaxValue,
            };
        }
        // Also selects the index buffer for the upload below, which has no BindBuffer call of its
        // own.
        Bind();
        _gl.BindBuffer(BufferTargetARB.ArrayBuffer, _vertices);
        fixed (Corner* data = scratch)
            _gl.BufferData(BufferTargetARB.ArrayBuffer, (nuint)(count * sizeof(Corner)), data, BufferUsageARB.DynamicDraw);
        fixed (int* data = mesh.Triangles)
            _gl.BufferData(
                BufferTargetARB.ElementArrayBuffer, (nuint)(mesh.Triangles.Length * sizeof(int)), data, BufferUsageARB.DynamicDraw);
        Count = mesh.Triangles.Length;
    }

    public void Dispose()
    {
        _gl.DeleteVertexArray(_array);
        _gl.DeleteBuffer(_vertices);
        _gl.DeleteBuffer(_indices);
    }

    /// <summary>Checks the indices: drivers may crash on invalid ones.</summary>
    private static bool IsSound(ReadOnlySpan<int> triangles, int count)
    {
        foreach (var corner in triangles)
        {
            // As uint, a negative index becomes huge (-1 is 4294967295), so one comparison checks
            // both ends.
            if ((uint)corner >= (uint)count)
                return false;
        }
        return true;
    }

    /// <summary>
    /// Puts X in the lowest ten bits, then Y and Z, as Int2101010Rev expects. Vector3.UnitY gives
    /// 511 &lt;&lt; 10 = 0x7FC00.
    /// </summary>
    private static uint Pack(Vector3 normal) => Ten(normal.X) | (Ten(normal.Y) << 10) | (Ten(normal.Z) << 20);

    /// <summary>
    /// Ten bits in two's complement: 1 gives 0x1FF, and -1 gives -511, masked to 0x201. Without the
    /// mask, a negative value would overwrite its neighbours.
    /// </summary>
    private static uint Ten(float value) => (uint)(int)MathF.Round(Math.Clamp(value, -1, 1) * 511) & 0x3FF;

    [StructLayout(LayoutKind.Sequential)]
    public struct Corner
    {
        public Vector3 Position;
        public uint Normal;
        public Vector2 Uv;
        public Vector2 Uv2;
        public uint Color;
    }
}
