using Duskroll.Engine.Drawing;

namespace Duskroll.Desktop.Video;

/// <summary>A material's parameters in the form that its shader reads.</summary>
internal sealed class Surface(int id) : IDisposable
{
    public const int Size = 8;

    /// <summary>Small id for sorting.</summary>
    public int Id { get; } = id;

    public int Version { get; set; } = -1;

    public int Quality { get; set; } = -1;

    public Shader Shader { get; set; } = Shader.Solid;

    public ShaderProgram Program { get; set; } = null!;

    /// <summary>Laid out as in solid.frag and clear.frag.</summary>
    public Vector4[] Values { get; } = new Vector4[Size];

    public Texture? MainMap { get; set; }

    public Texture? PatternMap { get; set; }

    public Texture? DecalMap { get; set; }

    public void Dispose()
    {
    }
}
