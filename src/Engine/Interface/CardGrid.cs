namespace Duskroll.Engine.Interface;

/// <summary>A centred grid whose cells shrink until all of them fit, in rows of about equal length.</summary>
public sealed class CardGrid : LayoutGroup
{
    private const int MinColumns = 3;
    private const float Slack = 1.05f;
    private const float FirstScale = 1.3f;

    /// <summary>Maximum size of a cell.</summary>
    public Vector2 CellSize { get; init; } = new(206, 328);

    public Vector2 Spacing { get; init; } = new(70, 24);

    /// <summary>Puts the first card in the middle of its row and enlarges it; the others follow to its right and left in turn.</summary>
    public bool StartsInMiddle { get; init; }

    /// <summary>Enlarges the first card upwards, even when there are several rows.</summary>
    public bool FirstRises { get; init; }

    /// <summary>Maximum number of cards in one row; more are split into two rows, even if one had room for them.</summary>
    public int LongestRow { get; init; } = int.MaxValue;

    /// <summary>Number of cards to reserve space for, so that none moves when more are added.</summary>
    public int Planned { get; set => SetMeasured(ref field, value); }

    protected override float MeasureWidth(IReadOnlyList<Placement> items) => Extent(Count(items), CellSize.X, Spacing.X);

    protected override float MeasureHeight(IReadOnlyList<Placement> items, float width)
    {
        var columns = Math.Max(1, (int)((width + Spacing.X) / (CellSize.X + Spacing.X)));
        return Extent(Divide(Count(items), columns), CellSize.Y, Spacing.Y);
    }

    protected override void Arrange(IReadOnlyList<Placement> items, Rect room)
    {
        var count = Count(items);
        if (count == 0)
            return;
        var (columns, scale) = Fit(count, room.Size);
        var rows = Divide(count, columns);
        columns = Divide(count, rows);
        var (cell, gap) = (CellSize * scale, Spacing * scale);
        var first = StartsInMiddle && rows == 1 && cell.Y * FirstScale <= room.Height
            && Extent(columns, cell.X, gap.X) + (cell.X * (FirstScale - 1)) <= room.Width ? FirstScale : 1;
        if (FirstRises && rows > 1 && Extent(columns, cell.X, gap.X) + (cell.X * (FirstScale - 1)) <= room.Width)
            first = FirstScale;
        var top = room.Centre.Y + (Extent(rows, cell.Y, gap.Y) / 2);
        for (var i = 0; i < items.Count; i++)
        {
            var (row, order) = (i / columns, i % columns);
            var length = Math.Min(columns, count - (row * columns));
            var place = StartsInMiddle ? FromMiddle(order, length) : order;
            var x = room.Centre.X + ((place - ((length - 1) / 2f)) * (cell.X + gap.X));
            // Makes room for a larger first card.
            if (row == 0)
                x += MathF.Sign(place - FromMiddle(0, length)) * cell.X * (first - 1) / 2;
            var size = i == 0 ? cell * first : cell;
            var middle = new Vector2(
                x, top - (row * (cell.Y + gap.Y)) - (cell.Y / 2) + (i == 0 && rows > 1 ? cell.Y * (first - 1) / 2 : 0));
            items[i].Arrange(Rect.Between(middle - (size / 2), middle + (size / 2)));
        }
    }

    /// <summary>Finds the number of columns, and the scale at which all cards fit.</summary>
    private (int Columns, float Scale) Fit(int count, Vector2 room)
    {
        if (room.Y > 0 && count > LongestRow && Divide(count, 2) is var half && half <= LongestRow)
            return (half, MathF.Min(
                1, MathF.Min(room.X / (Extent(half, CellSize.X, Spacing.X) * Slack), room.Y / Extent(2, CellSize.Y, Spacing.Y))));
        for (var columns = MinColumns; ; columns++)
        {
            var scale = MathF.Min(1, room.X / (Extent(columns, CellSize.X, Spacing.X) * Slack));
            if (room.Y <= 0 || scale <= 0 || scale * Extent(Divide(count, columns), CellSize.Y, Spacing.Y) <= room.Y)
                return (columns, scale);
        }
    }

    private int Count(IReadOnlyList<Placement> items) => Math.Max(Planned, items.Count);

    /// <summary>Position in the row of the card with this index: the middle first, then right and left of it in turn.</summary>
    private static int FromMiddle(int order, int length) => ((length - 1) / 2) + (order % 2 == 1 ? (order + 1) / 2 : -order / 2);

    private static float Extent(int count, float size, float gap) => count <= 0 ? 0 : (count * (size + gap)) - gap;

    private static int Divide(int count, int by) => (count + by - 1) / by;
}
