namespace Duskroll.Engine.Text;

/// How a text looks. Sizes are canvas units.
public sealed record TextStyle(float Size, int Weight, Color Color)
{
    public TextAlign Align { get; init; }

    /// Added after each letter.
    public float Spacing { get; init; }

    public bool Capitals { get; init; }

    /// All digits are equally wide, so that the numbers of one column line up.
    public bool Tabular { get; init; } = true;

    /// The distance of two base lines as a multiple of the size.
    public float LineHeight { get; init; } = 1.25f;

    /// The width of a line around the letters; 0 for none.
    public float Outline { get; init; }

    public Color OutlineColor { get; init; } = Color.Black;

    /// Where the letters' shadow falls; none at zero.
    public Vector2 Shadow { get; init; }

    public Color ShadowColor { get; init; } = Color.Black.Fade(0.6f);
}
