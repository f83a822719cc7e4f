/*
 * Pairs a mesh with a material and gives its world-space box, which has no size while there is no
 * mesh.
 */
namespace Duskroll.Engine.Drawing;

/// <summary>Draws a mesh at its object's position.</summary>
public sealed class MeshRenderer : Renderer
{
    public MeshRenderer()
    {
    }

    public MeshRenderer(Mesh mesh, Material material) => (Mesh, Material) = (mesh, material);

    public Mesh? Mesh { get; set; }

    public override Bounds Bounds => Mesh?.Bounds.Transformed(Object.World) ?? new Bounds(Object.Position, default);
}
