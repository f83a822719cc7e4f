/*
 * Measures and places children in a grid of fixed cells. Measuring the height and arranging both
 * take the grid's shape from GetShape, so they agree when given the same width. Cells are not
 * shrunk when the room is too small.
 */
namespace Duskroll.Engine.Interface;

/// <summary>Arranges children in cells of equal size, row by row from the upper left.</summary>
public class GridLayout : LayoutGroup
{
    public Vector2 CellSize { get; set => SetMeasured(ref field, value); } = new(100);

    public Vector2 Spacing { get; set => SetMeasured(ref field, value); }

    /// <summary>Number of columns; 0 for as many as fit.</summary>
    public int Columns { get; set => SetMeasured(ref field, value); }

    /// <summary>Number of rows, filled column by column; 0 for none. Ignored when <see cref="Columns"/> is set.</summary>
    public int Rows { get; set => SetMeasured(ref field, value); }

    protected override float MeasureWidth(IReadOnlyList<Placement> items)
    {
        var columns = Columns > 0 ? Math.Min(Columns, items.Count) : Rows > 0 ? Divide(items.Count, Rows) : items.Count;
        return Extent(columns, CellSize.X, Spacing.X);
    }

    protected override float MeasureHeight(IReadOnlyList<Placement> items, float width) =>
        Extent(GetShape(items.Count, width).Rows, CellSize.Y, Spacing.Y);

    protected override void Arrange(IReadOnlyList<Placement> items, Rect room)
    {
        var (columns, rows) = GetShape(items.Count, room.Width);
        var left = room.X + ((room.Width - Extent(columns, CellSize.X, Spacing.X)) * Align.Min.X);
        // Y points upwards, so rows are counted down from the top; an Align.Min.Y of 1 leaves no
        // space above.
        var top = room.Top - ((room.Height - Extent(rows, CellSize.Y, Spacing.Y)) * (1 - Align.Min.Y));
        var byColumn = Columns <= 0 && Rows > 0;
        for (var i = 0; i < items.Count; i++)
        {
            var (row, column) = byColumn ? (i % rows, i / rows) : (i / columns, i % columns);
            items[i].Arrange(new(
                left + (column * (CellSize.X + Spacing.X)),
                top - (row * (CellSize.Y + Spacing.Y)) - CellSize.Y,
                CellSize.X,
                CellSize.Y));
        }
    }

    private (int Columns, int Rows) GetShape(int count, float width)
    {
        // Returns Rows even when fewer items exist, so the height covers the empty rows too.
        if (Columns <= 0 && Rows > 0)
            return (Math.Max(1, Divide(count, Rows)), Rows);
        // The last column needs no gap after it, hence the added spacing: width 320 with cells of
        // 100 and gaps of 10 gives 330.01 / 110, so 3 columns. The 0.01 absorbs rounding errors.
        var fit = Columns > 0 ? Columns : (int)((width + Spacing.X + 0.01f) / MathF.Max(1, CellSize.X + Spacing.X));
        // At least 1, even without items, because Divide and Arrange divide by it.
        var columns = Math.Clamp(fit, 1, Math.Max(1, count));
        return (columns, Divide(count, columns));
    }

    private static int Divide(int count, int by) => (count + by - 1) / by;

    private static float Extent(int count, float size, float spacing) => count <= 0 ? 0 : (count * (size + spacing)) - spacing;
}
