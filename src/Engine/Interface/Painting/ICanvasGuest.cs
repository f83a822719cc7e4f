namespace Duskroll.Engine.Interface.Painting;

/// <summary>A component that is drawn in space (a mesh, a particle effect, a ribbon). Below a canvas it is painted between the
/// widgets, in sibling order: its object's world pose is then in window pixels, x right, y up, z away from the viewer.</summary>
public interface ICanvasGuest;
