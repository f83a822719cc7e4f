using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Engine.Drawing;

/// Something on a scene object that can be seen while it is enabled.
public abstract class Renderer : Component, ICanvasGuest
{
    private Material? _ownCopyOf;

    /// The surface; what has none shows in a colour that nobody can overlook.
    public Material? Material { get; set; }

    /// For meshes of several sections: the material of each one; the first is <see cref="Material"/>.
    public Material?[] FurtherMaterials { get; set; } = [];

    public bool CastsShadow { get; set; } = true;

    /// Of transparent things, those of a higher order are drawn over the others, whatever their distance.
    public short SortingOrder { get; set; }

    /// What the camera does with it where it would hide the camera's subject.
    public Veil Veil { get; set; }

    /// A thin line around it in this colour; none by default.
    public Color Outline { get; set; }

    /// The size of its parts, if it is many small things: where these would be too small to see, it is left out.
    public float Detail { get; set; } = float.MaxValue;

    /// The box around it in the world; things outside a camera's view are left out.
    public abstract Bounds Bounds { get; }

    /// Whether it is drawn between the widgets of a canvas instead of by cameras.
    public bool IsOnCanvas
    {
        get
        {
            for (var item = Object; item != null; item = item.Parent)
            {
                if (item.Placement != null)
                    return true;
            }
            return false;
        }
    }

    /// This renderer's own material: the first call copies the shared one, so that changes show nowhere else.
    public Material? OwnMaterial()
    {
        if (Material == null || Material == _ownCopyOf)
            return Material;
        return Material = _ownCopyOf = Material.Copy();
    }

    protected override void OnEnabled() => Host.Get<Stage>().Add(this);

    protected override void OnDisabled() => Host.Get<Stage>().Remove(this);
}
