namespace Duskroll.Engine.Interface;

/// <summary>Style of a filled shape: a rectangle with cut or rounded corners, a vertical gradient, an inner border, a line along its top,
/// and a soft shadow. Lengths are in canvas units.</summary>
public sealed record PanelStyle(Color Top, Color Bottom)
{
    public PanelStyle(Color fill) : this(fill, fill)
    {
    }

    /// <summary>Size of the 45° cuts at the upper right and lower left corner.</summary>
    public float Cut { get; init; }

    /// <summary>Whether the lower left corner is cut, too.</summary>
    public bool CutsBelow { get; init; } = true;

    /// <summary>Radius of all corners, instead of cuts.</summary>
    public float Radius { get; init; }

    public float Border { get; init; }

    public Color BorderColor { get; init; }

    /// <summary>Thickness of the line along the top, which ends at the cut corner.</summary>
    public float TopLine { get; init; }

    public Color TopLineColor { get; init; }

    /// <summary>Size of the shadow; 0 for none.</summary>
    public float Shadow { get; init; }

    /// <summary>Vertical offset of the shadow, downwards.</summary>
    public float ShadowDrop { get; init; }

    public float ShadowAlpha { get; init; } = 0.6f;
}
