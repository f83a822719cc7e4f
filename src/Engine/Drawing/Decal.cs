namespace Duskroll.Engine.Drawing;

/// <summary>A picture on other surfaces: a blob shadow, a scorch mark, a spot of light. Lies in its object's x-z plane, or is projected
/// along the object's downward direction.</summary>
public sealed class Decal : Renderer
{
    public Decal() => CastsShadow = false;

    /// <summary>Width (x), depth of the projection (y) and length (z) in metres, centred on the object.</summary>
    public Vector3 Size { get; set; } = Vector3.One;

    /// <summary>True to project the picture onto all surfaces within the box, which draws these once more; false for a flat one.</summary>
    public bool IsProjected { get; set; }

    /// <summary>Bit mask of the layers onto which it is projected.</summary>
    public int Layers { get; set; } = -1;

    public override Bounds Bounds => new Bounds(default, Size / 2).Transformed(Object.World);
}
