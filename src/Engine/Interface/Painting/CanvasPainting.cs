namespace Duskroll.Engine.Interface.Painting;

/// <summary>What one canvas looks like now: triangles in batches, to be drawn in order. The renderer draws
/// <see cref="Display.Paintings"/> one after the other with the blend "one, one minus source alpha", no depth test and no
/// culling, colour = texture × vertex colour. It copies vertices and indices to the device only when
/// <see cref="Version"/> differs from what it copied last; the batches themselves are cheap to walk every frame.
///
/// A guest batch is a thing in space: draw that component at its world pose with an orthographic view over the window in
/// pixels (0,0 at the lower left, z away from the viewer), with depth test; clear the depth before the first guest after
/// flat batches.</summary>
public sealed class CanvasPainting
{
    private PaintVertex[] _vertices = new PaintVertex[256];
    private int[] _indices = new int[512];
    private readonly List<PaintBatch> _batches = [];

    public ReadOnlySpan<PaintVertex> Vertices => _vertices.AsSpan(0, VertexCount);

    /// <summary>Three for each triangle, counted from the canvas' first vertex.</summary>
    public ReadOnlySpan<int> Indices => _indices.AsSpan(0, IndexCount);

    public IReadOnlyList<PaintBatch> Batches => _batches;

    /// <summary>Grows by one each time the canvas was painted anew.</summary>
    public int Version { get; private set; }

    internal int VertexCount { get; private set; }

    internal int IndexCount { get; private set; }

    internal void Begin()
    {
        VertexCount = IndexCount = 0;
        _batches.Clear();
        Version++;
    }

    internal Span<PaintVertex> AddVertices(int count)
    {
        if (VertexCount + count > _vertices.Length)
            Array.Resize(ref _vertices, Math.Max(_vertices.Length * 2, VertexCount + count));
        VertexCount += count;
        return _vertices.AsSpan(VertexCount - count, count);
    }

    internal Span<int> AddIndices(int count)
    {
        if (IndexCount + count > _indices.Length)
            Array.Resize(ref _indices, Math.Max(_indices.Length * 2, IndexCount + count));
        IndexCount += count;
        return _indices.AsSpan(IndexCount - count, count);
    }

    internal void CutTo(int vertices, int indices) => (VertexCount, IndexCount) = (vertices, indices);

    internal void AddBatch(PaintBatch batch) => _batches.Add(batch);
}
