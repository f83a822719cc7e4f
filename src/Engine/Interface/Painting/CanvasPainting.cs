namespace Duskroll.Engine.Interface.Painting;

/// <summary>Draw data of a canvas: triangles in batches. The renderer draws <see cref="Display.Paintings"/> in order, with the blend
/// function "one, one minus source alpha", without depth test and culling; the colour is texture × vertex colour. Vertices and indices
/// only need to be uploaded when <see cref="Version"/> has changed.
///
/// A guest batch is a 3D object: the renderer draws that component at its world pose with an orthographic view over the window in pixels
/// (0, 0 at the lower left, z away from the viewer), with depth test. It clears the depth buffer before the first guest after other
/// batches.</summary>
public sealed class CanvasPainting
{
    private PaintVertex[] _vertices = new PaintVertex[256];
    private int[] _indices = new int[512];
    private readonly List<PaintBatch> _batches = [];

    public ReadOnlySpan<PaintVertex> Vertices => _vertices.AsSpan(0, VertexCount);

    /// <summary>Vertex indices, three for each triangle.</summary>
    public ReadOnlySpan<int> Indices => _indices.AsSpan(0, IndexCount);

    public IReadOnlyList<PaintBatch> Batches => _batches;

    /// <summary>Increases each time the canvas is painted.</summary>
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

    internal void Truncate(int vertices, int indices) => (VertexCount, IndexCount) = (vertices, indices);

    internal void AddBatch(PaintBatch batch) => _batches.Add(batch);
}
