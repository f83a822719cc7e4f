using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Widgets;

/// <summary>Lies behind the words at the left of a scene: the evening sky alone is too bright for them.</summary>
public sealed class ColumnShade : Image
{
    /// <summary>How much of it lies beyond the window's edge, where a wide screen goes on.</summary>
    private const float Beyond = 60;

    /// <summary>The words may reach two thirds of the width; from there on the shade fades.</summary>
    public ColumnShade(float width) : base(new Picture("dusk/column") { PointsAhead = true })
    {
        (Anchor, Margins, Position, Width) = (Anchor.LeftEdge, new(0, -4), new(-Beyond, 0), width + Beyond);
        (KeepsShape, StopsPointer) = (false, false);
    }
}
