/*
 * Stacks items downwards in coordinates where y grows upwards; leftover height goes to growing
 * items or, if there is no growth, to the alignment.
 */
namespace Duskroll.Engine.Interface;

/// <summary>Arranges children in a column from the top.</summary>
public class VerticalLayout : LinearLayout
{
    protected override float MeasureWidth(IReadOnlyList<Placement> items)
    {
        var width = 0f;
        for (var i = 0; i < items.Count; i++)
            width = MathF.Max(width, items[i].GetNaturalWidth());
        return width;
    }

    protected override float MeasureHeight(IReadOnlyList<Placement> items, float width)
    {
        var height = GetGaps(items.Count);
        for (var i = 0; i < items.Count; i++)
            height += items[i].GetNaturalHeight(GetWidth(items[i], width));
        return height;
    }

    protected override void Arrange(IReadOnlyList<Placement> items, Rect room)
    {
        var free = room.Height - MeasureHeight(items, room.Width);
        var growth = GetGrowth(items, free);
        // With Align.Min.Y at 0.5 and 40 units free, the column starts 20 below the top; growth
        // uses up the free height, so no shift is needed then.
        var top = room.Top - (growth > 0 ? 0 : free * (1 - Align.Min.Y));
        for (var i = 0; i < items.Count; i++)
        {
            var width = GetWidth(items[i], room.Width);
            var height = items[i].GetNaturalHeight(width) + (items[i].Grow * growth);
            items[i].Arrange(new(room.X + ((room.Width - width) * Align.Min.X), top - height, width, height));
            top -= height + Spacing;
        }
    }

    /// <summary>
    /// A fixed width wins even over a narrower room. Measuring and arranging both use this, so that
    /// heights are computed for the widths that items really get.
    /// </summary>
    private float GetWidth(Placement item, float room) =>
        !item.HasFreeWidth ? item.GetNaturalWidth() : Stretch ? room : MathF.Min(room, item.GetNaturalWidth());
}
