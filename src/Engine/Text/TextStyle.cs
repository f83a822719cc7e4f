namespace Duskroll.Engine.Text;

/// <summary>How a text looks. Sizes are canvas units.</summary>
public sealed record TextStyle(float Size, int Weight, Color Color)
{
    public TextAlign Align { get; init; }

    /// <summary>Added after each letter.</summary>
    public float Spacing { get; init; }

    public bool Capitals { get; init; }

    /// <summary>All digits are equally wide, so that the numbers of one column line up.</summary>
    public bool Tabular { get; init; } = true;

    /// <summary>The distance of two base lines as a multiple of the size.</summary>
    public float LineHeight { get; init; } = 1.25f;

    /// <summary>The width of a line around the letters; 0 for none.</summary>
    public float Outline { get; init; }

    public Color OutlineColor { get; init; } = Color.Black;

    /// <summary>Where the letters' shadow falls; none at zero.</summary>
    public Vector2 Shadow { get; init; }

    public Color ShadowColor { get; init; } = Color.Black.Fade(0.6f);
}
