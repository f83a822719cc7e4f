/*
 * Holds a shader and the values, textures and texture placements set on top of it, each in a
 * dictionary keyed by property name. What was never set falls back to the shader's default for
 * vectors, null for textures, and no offset with a scale of 1 for placements. Floats and colours
 * are stored as vectors. Changes to the shader or these entries raise Version, so a reader can
 * detect them by comparing numbers.
 */
namespace Duskroll.Engine.Drawing;

/// <summary>A shader with its parameters. Renderers may share one; <see cref="Copy"/> makes an independent one.</summary>
public sealed class Material(Shader shader, string name = "Material")
{
    private readonly Dictionary<string, Vector4> _values = [];
    private readonly Dictionary<string, Texture?> _textures = [];
    /// <summary>
    /// Offset in X and Y, scale in Z and W.
    /// </summary>
    private readonly Dictionary<string, Vector4> _places = [];
    private Shader _shader = shader;

    public string Name { get; set; } = name;

    /// <summary>Setting another shader keeps all parameters.</summary>
    public Shader Shader
    {
        get => _shader;
        set
        {
            _shader = value;
            // Rises even when the same shader is set again, unlike with the parameter setters.
            Version++;
        }
    }

    public Color Color
    {
        get => GetColor("_Color");
        set => SetColor("_Color", value);
    }

    /// <summary>Increases with every change.</summary>
    public int Version { get; private set; }

    /// <summary>True when the shader reads a parameter or texture of this name.</summary>
    public bool Has(string property) => _shader.Has(property);

    public float GetFloat(string property) => GetVector(property).X;

    public void SetFloat(string property, float value) => SetVector(property, new Vector4(value));

    public Color GetColor(string property) => (Color)GetVector(property);

    public void SetColor(string property, Color value) => SetVector(property, value);

    public Vector4 GetVector(string property) =>
        _values.TryGetValue(property, out var value) ? value : _shader.Defaults.GetValueOrDefault(property);

    public void SetVector(string property, Vector4 value)
    {
        // Only a stored value counts as equal: the first call stores and raises Version even if it
        // repeats the shader's default.
        if (_values.TryGetValue(property, out var old) && old == value)
            return;
        _values[property] = value;
        Version++;
    }

    public Texture? GetTexture(string property) => _textures.GetValueOrDefault(property);

    public void SetTexture(string property, Texture? texture)
    {
        if (_textures.TryGetValue(property, out var old) && old == texture)
            return;
        _textures[property] = texture;
        Version++;
    }

    /// <summary>Texture offset, as a share of the texture's size.</summary>
    public Vector2 GetOffset(string property) => Place(property) is var p ? new Vector2(p.X, p.Y) : default;

    /// <summary>
    /// An offset of (0.5, 0) on an unset property gives (0.5, 0, 1, 1), so the scale is kept.
    /// </summary>
    public void SetOffset(string property, Vector2 offset) =>
        SetPlace(property, Place(property) with { X = offset.X, Y = offset.Y });

    /// <summary>How often the texture repeats along each axis.</summary>
    public Vector2 GetScale(string property) => Place(property) is var p ? new Vector2(p.Z, p.W) : default;

    public void SetScale(string property, Vector2 scale) =>
        SetPlace(property, Place(property) with { Z = scale.X, W = scale.Y });

    public Material Copy()
    {
        // The dictionaries are filled directly, not through the setters, so the copy's Version
        // starts at 0 whatever this one's is.
        var copy = new Material(_shader, Name);
        foreach (var (property, value) in _values)
            copy._values[property] = value;
        foreach (var (property, texture) in _textures)
            copy._textures[property] = texture;
        foreach (var (property, place) in _places)
            copy._places[property] = place;
        return copy;
    }

    public override string ToString() => $"{Name} ({_shader})";

    private Vector4 Place(string property) => _places.TryGetValue(property, out var place) ? place : new Vector4(0, 0, 1, 1);

    private void SetPlace(string property, Vector4 place)
    {
        // Compares with the effective place, so setting the default on an unset property stores
        // nothing and leaves Version alone.
        if (Place(property) == place)
            return;
        _places[property] = place;
        Version++;
    }
}
