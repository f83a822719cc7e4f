using Duskroll.Engine.Drawing;
using Silk.NET.OpenGL;

namespace Duskroll.Desktop.Video;

/// <summary>Brings meshes to the device when they are first drawn or have changed, and takes unused ones away.</summary>
internal sealed class MeshStore(GL gl) : IDisposable
{
    private readonly Shelf<Mesh, MeshBuffer> _shelf = new();
    private MeshBuffer.Corner[] _scratch = new MeshBuffer.Corner[4096];
    private int _made;

    public MeshBuffer Get(Mesh mesh, long frame)
    {
        if (!_shelf.TryGet(mesh, frame, out var buffer))
        {
            _shelf.Add(mesh, buffer = new MeshBuffer(gl, _made++ & 0xFFFF), frame);
            // Whoever drives up to a thing must not wait for its other mesh.
            if (mesh.Lod != null)
                Get(mesh.Lod, frame);
        }
        if (buffer.Version != mesh.Version)
            buffer.Upload(mesh, ref _scratch);
        return buffer;
    }

    /// <summary>The mesh of a thing that suffices there.</summary>
    public (Mesh Mesh, MeshBuffer Buffer) Get(Mesh mesh, in Bounds bounds, in Sharpness sharpness, long frame)
    {
        var finest = Get(mesh, frame);
        return sharpness.Choose(mesh, bounds) is var seen && seen == mesh ? (mesh, finest) : (seen, Get(seen, frame));
    }

    public void Sweep(long oldest) => _shelf.Sweep(oldest);

    public void Dispose() => _shelf.Dispose();
}
