using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Engine.Drawing;

/// <summary>Base of all components that draw something in the scene.</summary>
public abstract class Renderer : Component, ICanvasGuest
{
    private Material? _ownCopyOf;

    /// <summary>The surface; null is drawn in magenta, as a missing texture.</summary>
    public Material? Material { get; set; }

    /// <summary>Materials of a mesh's further submeshes; the first one has <see cref="Material"/>.</summary>
    public Material?[] FurtherMaterials { get; set; } = [];

    public bool CastsShadow { get; set; } = true;

    /// <summary>Transparent renderers of a higher order are drawn over others, whatever their distance.</summary>
    public short SortingOrder { get; set; }

    /// <summary>Whether this fades where it hides the camera's <see cref="Camera.Subject"/>.</summary>
    public OcclusionFade OcclusionFade { get; set; }

    /// <summary>Colour of a thin outline; transparent for none.</summary>
    public Color Outline { get; set; }

    /// <summary>Size of a single part in metres, for meshes of many small ones: culled where a part would be too small to see.</summary>
    public float Detail { get; set; } = float.MaxValue;

    /// <summary>Bounding box in the world, for culling.</summary>
    public abstract Bounds Bounds { get; }

    /// <summary>True when this is drawn between the widgets of a canvas instead of by cameras.</summary>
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

    /// <summary>Returns a material of this renderer alone: the first call copies the shared one.</summary>
    [Unused]
    public Material? OwnMaterial()
    {
        if (Material == null || Material == _ownCopyOf)
            return Material;
        return Material = _ownCopyOf = Material.Copy();
    }

    protected override void OnEnabled() => Host.Get<Stage>().Add(this);

    protected override void OnDisabled() => Host.Get<Stage>().Remove(this);
}
