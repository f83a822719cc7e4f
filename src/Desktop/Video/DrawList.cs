using Duskroll.Engine.Drawing;

namespace Duskroll.Desktop.Video;

/// <summary>A render queue, sorted by a key that groups equal surfaces and meshes for instancing.</summary>
internal sealed class DrawList
{
    private ulong[] _keys = new ulong[256];
    private Entry[] _items = new Entry[256];

    public int Count { get; private set; }

    public ref readonly Entry this[int index] => ref _items[index];

    public void Clear()
    {
        Array.Clear(_items, 0, Count);
        Count = 0;
    }

    public void Add(ulong key, in Entry item)
    {
        if (Count == _items.Length)
        {
            Array.Resize(ref _items, Count * 2);
            Array.Resize(ref _keys, Count * 2);
        }
        (_keys[Count], _items[Count]) = (key, item);
        Count++;
    }

    public void Sort() => Array.Sort(_keys, _items, 0, Count);

    /// <summary>A submesh with its surface, or a particle effect or ribbon without a mesh.</summary>
    public record struct Entry(Renderer Renderer, Surface Surface, MeshBuffer? Mesh, int First, int Indices, bool Mirrored);
}
