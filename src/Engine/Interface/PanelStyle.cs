namespace Duskroll.Engine.Interface;

/// <summary>How a filled shape looks: a rectangle whose corners can be cut or round, with a gradient from top to bottom, a border
/// inside its edge, a bright line along its top and a soft shadow. Lengths are canvas units.</summary>
public sealed record PanelStyle(Color Top, Color Bottom)
{
    public PanelStyle(Color fill) : this(fill, fill)
    {
    }

    /// <summary>How much of the upper right and the lower left corner is cut off at 45°.</summary>
    public float Cut { get; init; }

    /// <summary>Whether the lower left corner is cut too.</summary>
    public bool CutsBelow { get; init; } = true;

    /// <summary>Rounds all corners instead.</summary>
    public float Radius { get; init; }

    public float Border { get; init; }

    public Color BorderColor { get; init; }

    /// <summary>The thickness of the line along the top, as far as the cut corner.</summary>
    public float TopLine { get; init; }

    public Color TopLineColor { get; init; }

    /// <summary>How far the shadow reaches; 0 for none.</summary>
    public float Shadow { get; init; }

    /// <summary>How far down the shadow falls.</summary>
    public float ShadowDrop { get; init; }

    public float ShadowAlpha { get; init; } = 0.6f;
}
