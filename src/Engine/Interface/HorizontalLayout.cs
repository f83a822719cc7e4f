/*
 * Places children side by side from left to right and measures the row. Both tasks turn the free
 * width, the given width less natural widths and gaps, into a growth per share or a squeeze
 * factor, from which GetWidth gets the final widths. MeasureHeight and Arrange must use the same
 * factors, or texts would wrap at another width than they were measured for.
 */
namespace Duskroll.Engine.Interface;

/// <summary>Arranges children in a row from the left.</summary>
public class HorizontalLayout : LinearLayout
{
    /// <summary>Tolerance for rounding errors, in canvas units.</summary>
    private const float Rounding = 0.5f;

    protected override float MeasureWidth(IReadOnlyList<Placement> items)
    {
        var width = GetGaps(items.Count);
        for (var i = 0; i < items.Count; i++)
            width += items[i].GetNaturalWidth();
        return width;
    }

    protected override float MeasureHeight(IReadOnlyList<Placement> items, float width)
    {
        var free = width - MeasureWidth(items);
        var (growth, squeeze) = (GetGrowth(items, free), GetSqueeze(items, free));
        var height = 0f;
        for (var i = 0; i < items.Count; i++)
            height = MathF.Max(height, items[i].GetNaturalHeight(GetWidth(items[i], growth, squeeze)));
        return height;
    }

    protected override void Arrange(IReadOnlyList<Placement> items, Rect room)
    {
        var free = room.Width - MeasureWidth(items);
        var (growth, squeeze) = (GetGrowth(items, free), GetSqueeze(items, free));
        // Growing or squeezed children take up the difference themselves, so alignment shifts the
        // row only when neither applies.
        var left = room.X + (growth > 0 || squeeze < 1 ? 0 : free * Align.Min.X);
        for (var i = 0; i < items.Count; i++)
        {
            var width = GetWidth(items[i], growth, squeeze);
            var height = Stretch && items[i].HasFreeHeight ? room.Height : items[i].GetNaturalHeight(width);
            items[i].Arrange(new(left, room.Y + ((room.Height - height) * Align.Min.Y), width, height));
            left += width + Spacing;
        }
    }

    private static float GetWidth(Placement item, float growth, float squeeze) =>
        (item.GetNaturalWidth() * (item.HasFreeWidth ? squeeze : 1)) + (item.Grow * growth);

    /// <summary>Factor for the width of children without a fixed one, when there is too little room: texts shrink instead of overlapping
    /// their neighbours.</summary>
    private static float GetSqueeze(IReadOnlyList<Placement> items, float free)
    {
        // Stays 0 while the shortage is within the tolerance, which gives a factor of 1. Example:
        // 100 flexible, 50 fixed and a gap of 10 in a width of 130 leave -30, so the factor is 1 -
        // 30 / 100 = 0.7.
        var flexible = 0f;
        for (var i = 0; i < items.Count && free < -Rounding; i++)
            flexible += items[i].HasFreeWidth ? items[i].GetNaturalWidth() : 0;
        return flexible > 0 ? MathF.Max(0, 1 + (free / flexible)) : 1;
    }
}
