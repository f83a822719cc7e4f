namespace Duskroll.Engine.Interface.Painting;

/// <summary>A component with 3D content (mesh, particle effect, ribbon) that can be drawn on a canvas, between the widgets in sibling
/// order. Its object's world coordinates are then window pixels: x right, y up, z away from the viewer.</summary>
public interface ICanvasGuest;
