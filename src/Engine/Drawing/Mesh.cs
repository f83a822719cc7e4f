namespace Duskroll.Engine.Drawing;

/// <summary>A triangle mesh; front faces are clockwise. Arrays are kept, not copied: after writing into one, set it again or call
/// <see cref="Changed"/>.</summary>
public sealed class Mesh(string name = "Mesh")
{
    private Vector3[] _vertices = [];
    private Vector3[] _normals = [];
    private Vector2[] _uvs = [];
    private Vector2[] _uvs2 = [];
    private Color[] _colors = [];
    private int[] _triangles = [];
    private Action<Mesh>? _build;
    private float _lodError;
    private int _version;
    private Bounds _bounds;
    private bool _boundsAreStale;

    /// <summary>A mesh that is built on first access; a run without a window never builds it.</summary>
    public Mesh(string name, Action<Mesh> build) : this(name) => _build = build;

    public string Name { get; set; } = name;

    /// <summary>Level of detail: a simplified mesh for large distances, or null.</summary>
    public Mesh? Lod { get; set; }

    /// <summary>Maximum deviation from the full mesh in metres, when this is a simplified one.</summary>
    public float LodError { get => Built._lodError; set => _lodError = value; }

    public Vector3[] Vertices { get => Built._vertices; set => Set(ref _vertices, value); }

    /// <summary>Empty, or one for each vertex.</summary>
    public Vector3[] Normals { get => Built._normals; set => Set(ref _normals, value); }

    public Vector2[] Uvs { get => Built._uvs; set => Set(ref _uvs, value); }

    public Vector2[] Uvs2 { get => Built._uvs2; set => Set(ref _uvs2, value); }

    public Color[] Colors { get => Built._colors; set => Set(ref _colors, value); }

    /// <summary>Vertex indices, three for each triangle.</summary>
    public int[] Triangles { get => Built._triangles; set => Set(ref _triangles, value); }

    /// <summary>Submeshes: the index into <see cref="Triangles"/> where each further material begins; empty for one material.</summary>
    public int[] Sections { get; set; } = [];

    /// <summary>Increases with every change, so that the renderer uploads the mesh again.</summary>
    public int Version => Built._version;

    public Bounds Bounds
    {
        get
        {
            if (Built._boundsAreStale)
                _bounds = Bounds.Of(_vertices);
            _boundsAreStale = false;
            return _bounds;
        }
    }

    private Mesh Built
    {
        get
        {
            var build = _build;
            _build = null;
            build?.Invoke(this);
            return this;
        }
    }

    public void Changed()
    {
        _version++;
        _boundsAreStale = true;
    }

    /// <summary>Computes smooth normals: the average of the triangles around each vertex, weighted by their area.</summary>
    [Unused]
    public void ComputeNormals()
    {
        if (_normals.Length != _vertices.Length)
            _normals = new Vector3[_vertices.Length];
        Array.Clear(_normals);
        for (var i = 0; i + 2 < _triangles.Length; i += 3)
        {
            var (a, b, c) = (_triangles[i], _triangles[i + 1], _triangles[i + 2]);
            var normal = Vector3.Cross(_vertices[b] - _vertices[a], _vertices[c] - _vertices[a]);
            _normals[a] += normal;
            _normals[b] += normal;
            _normals[c] += normal;
        }
        for (var i = 0; i < _normals.Length; i++)
            _normals[i] = _normals[i].LengthSquared() > 1e-20f ? Vector3.Normalize(_normals[i]) : Vector3.UnitY;
        Changed();
    }

    public override string ToString() => $"{Name} ({_triangles.Length / 3} triangles)";

    private void Set<T>(ref T[] field, T[] value)
    {
        field = value;
        Changed();
    }
}
