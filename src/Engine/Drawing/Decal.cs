namespace Duskroll.Engine.Drawing;

/// <summary>A picture on other surfaces: a shadow blob, a scorch mark, a spot of light. It lies in its object's x-z plane, or is
/// thrown along the object's downward direction onto what stands in its box.</summary>
public sealed class Decal : Renderer
{
    public Decal() => CastsShadow = false;

    /// <summary>Width (x), the depth of the box (y) and length (z) in metres, around the object's place.</summary>
    public Vector3 Size { get; set; } = Vector3.One;

    /// <summary>Whether it wraps itself around the things in its box; this draws them once more. Else it is flat.</summary>
    public bool IsProjected { get; set; }

    /// <summary>The layers of the things that it is thrown on.</summary>
    public int Layers { get; set; } = -1;

    public override Bounds Bounds => new Bounds(default, Size / 2).Transformed(Object.World);
}
