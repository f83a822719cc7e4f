namespace Duskroll.Engine.Interface;

/// How a filled shape looks: a rectangle whose corners can be cut or round, with a gradient from top to bottom, a border
/// inside its edge, a bright line along its top and a soft shadow. Lengths are canvas units.
public sealed record PanelStyle(Color Top, Color Bottom)
{
    public PanelStyle(Color fill) : this(fill, fill)
    {
    }

    /// How much of the upper right and the lower left corner is cut off at 45°.
    public float Cut { get; init; }

    /// Whether the lower left corner is cut too.
    public bool CutsBelow { get; init; } = true;

    /// Rounds all corners instead.
    public float Radius { get; init; }

    public float Border { get; init; }

    public Color BorderColor { get; init; }

    /// The thickness of the line along the top, as far as the cut corner.
    public float TopLine { get; init; }

    public Color TopLineColor { get; init; }

    /// How far the shadow reaches; 0 for none.
    public float Shadow { get; init; }

    /// How far down the shadow falls.
    public float ShadowDrop { get; init; }

    public float ShadowAlpha { get; init; } = 0.6f;
}
