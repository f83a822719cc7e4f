using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Engine.Drawing;

/// <summary>Something on a scene object that can be seen while it is enabled.</summary>
public abstract class Renderer : Component, ICanvasGuest
{
    private Material? _ownCopyOf;

    /// <summary>The surface; what has none shows in a colour that nobody can overlook.</summary>
    public Material? Material { get; set; }

    /// <summary>For meshes of several sections: the material of each one; the first is <see cref="Material"/>.</summary>
    public Material?[] FurtherMaterials { get; set; } = [];

    public bool CastsShadow { get; set; } = true;

    /// <summary>Of transparent things, those of a higher order are drawn over the others, whatever their distance.</summary>
    public short SortingOrder { get; set; }

    /// <summary>What the camera does with it where it would hide the camera's subject.</summary>
    public Veil Veil { get; set; }

    /// <summary>A thin line around it in this colour; none by default.</summary>
    public Color Outline { get; set; }

    /// <summary>The size of its parts, if it is many small things: where these would be too small to see, it is left out.</summary>
    public float Detail { get; set; } = float.MaxValue;

    /// <summary>The box around it in the world; things outside a camera's view are left out.</summary>
    public abstract Bounds Bounds { get; }

    /// <summary>Whether it is drawn between the widgets of a canvas instead of by cameras.</summary>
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

    /// <summary>This renderer's own material: the first call copies the shared one, so that changes show nowhere else.</summary>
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
