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
            _shelf.Add(mesh, buffer = new MeshBuffer(gl, _made++ & 0xFFFF), frame);
        if (buffer.Version != mesh.Version)
            buffer.Upload(mesh, ref _scratch);
        return buffer;
    }

    public void Sweep(long oldest) => _shelf.Sweep(oldest);

    public void Dispose() => _shelf.Dispose();
}
