using Duskroll.Engine.Drawing;
using Silk.NET.OpenGL;

namespace Duskroll.Desktop.Video;

/// <summary>GPU cache of meshes: uploads new and changed ones, evicts unused ones.</summary>
internal sealed class MeshStore(GL gl) : IDisposable
{
    private readonly GpuCache<Mesh, MeshBuffer> _cache = new();
    private MeshBuffer.Corner[] _scratch = new MeshBuffer.Corner[4096];
    private int _made;

    public MeshBuffer Get(Mesh mesh, long frame)
    {
        if (!_cache.TryGet(mesh, frame, out var buffer))
        {
            _cache.Add(mesh, buffer = new MeshBuffer(gl, _made++ & 0xFFFF), frame);
            // Uploads both levels of detail at once, to avoid a stutter when the camera comes closer.
            if (mesh.Lod != null)
                Get(mesh.Lod, frame);
        }
        if (buffer.Version != mesh.Version)
            buffer.Upload(mesh, ref _scratch);
        return buffer;
    }

    /// <summary>Returns the level of detail that suffices for the object's distance.</summary>
    public (Mesh Mesh, MeshBuffer Buffer) Get(Mesh mesh, in Bounds bounds, in LodSelector lod, long frame)
    {
        var finest = Get(mesh, frame);
        return lod.Choose(mesh, bounds) is var seen && seen == mesh ? (mesh, finest) : (seen, Get(seen, frame));
    }

    public void Evict(long oldest) => _cache.Evict(oldest);

    public void Dispose() => _cache.Dispose();
}
