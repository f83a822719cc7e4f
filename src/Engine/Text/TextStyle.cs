namespace Duskroll.Engine.Text;

/// <summary>Size, weight, colour and effects of a text. Sizes are in canvas units.</summary>
public sealed record TextStyle(float Size, int Weight, Color Color)
{
    public TextAlign Align { get; init; }

    /// <summary>Additional space after each letter.</summary>
    public float Spacing { get; init; }

    public bool Capitals { get; init; }

    /// <summary>Whether all digits have the same width, so that the numbers in a column line up.</summary>
    public bool Tabular { get; init; } = true;

    /// <summary>Distance between two baselines as a multiple of the size.</summary>
    public float LineHeight { get; init; } = 1.25f;

    /// <summary>Width of the outline; 0 for none.</summary>
    public float Outline { get; init; }

    public Color OutlineColor { get; init; } = Color.Black;

    /// <summary>Offset of the shadow; zero for none.</summary>
    public Vector2 Shadow { get; init; }

    public Color ShadowColor { get; init; } = Color.Black.Fade(0.6f);
}
