using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Widgets;

/// <summary>Dark gradient behind text on the left side of a scene.</summary>
public sealed class ColumnShade : Image
{
    /// <summary>How far it extends beyond the canvas, for wide screens.</summary>
    private const float Beyond = 60;

    /// <summary>Text can cover two thirds of the width, where the gradient starts to fade.</summary>
    public ColumnShade(float width) : base(new Picture("dusk/column") { PointsAhead = true })
    {
        (Anchor, Margins, Position, Width) = (Anchor.LeftEdge, new(0, -4), new(-Beyond, 0), width + Beyond);
        (KeepsShape, StopsPointer) = (false, false);
    }
}
