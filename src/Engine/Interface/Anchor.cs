namespace Duskroll.Engine.Interface;

/// <summary>The point or area of the parent to which a widget is attached, from (0, 0) at the lower left to (1, 1) at the upper right. At a
/// point the widget keeps its size; across an area it grows with its parent.</summary>
public readonly record struct Anchor(Vector2 Min, Vector2 Max)
{
    public static readonly Anchor TopLeft = new(0, 1);
    public static readonly Anchor Top = new(0.5f, 1);
    public static readonly Anchor TopRight = new(1, 1);
    public static readonly Anchor Left = new(0, 0.5f);
    public static readonly Anchor Centre = new(0.5f, 0.5f);
    public static readonly Anchor Right = new(1, 0.5f);
    public static readonly Anchor BottomLeft = new(0, 0);
    public static readonly Anchor Bottom = new(0.5f, 0);
    public static readonly Anchor BottomRight = new(1, 0);

    /// <summary>Fills the parent.</summary>
    public static readonly Anchor Fill = new(new Vector2(0, 0), new Vector2(1, 1));

    /// <summary>Attached to one edge of the parent, and as long as it.</summary>
    public static readonly Anchor TopEdge = new(new Vector2(0, 1), new Vector2(1, 1));
    public static readonly Anchor BottomEdge = new(new Vector2(0, 0), new Vector2(1, 0));
    public static readonly Anchor LeftEdge = new(new Vector2(0, 0), new Vector2(0, 1));
    public static readonly Anchor RightEdge = new(new Vector2(1, 0), new Vector2(1, 1));

    public Anchor(float x, float y) : this(new Vector2(x, y), new Vector2(x, y))
    {
    }

    public Vector2 Centred => (Min + Max) / 2;
}
