namespace Duskroll.Engine.Interface;

/// <summary>Children beside one another, from the left.</summary>
public class HorizontalLayout : LinearLayout
{
    protected override float MeasureWidth(IReadOnlyList<Placement> items)
    {
        var width = GetGaps(items.Count);
        for (var i = 0; i < items.Count; i++)
            width += items[i].GetNaturalWidth();
        return width;
    }

    protected override float MeasureHeight(IReadOnlyList<Placement> items, float width)
    {
        var growth = GetGrowth(items, width - MeasureWidth(items));
        var height = 0f;
        for (var i = 0; i < items.Count; i++)
            height = MathF.Max(height, items[i].GetNaturalHeight(items[i].GetNaturalWidth() + (items[i].Grow * growth)));
        return height;
    }

    protected override void Arrange(IReadOnlyList<Placement> items, Rect room)
    {
        var free = room.Width - MeasureWidth(items);
        var growth = GetGrowth(items, free);
        var left = room.X + (growth > 0 ? 0 : free * Align.Min.X);
        for (var i = 0; i < items.Count; i++)
        {
            var width = items[i].GetNaturalWidth() + (items[i].Grow * growth);
            var height = Stretch && items[i].HasFreeHeight ? room.Height : items[i].GetNaturalHeight(width);
            items[i].Arrange(new(left, room.Y + ((room.Height - height) * Align.Min.Y), width, height));
            left += width + Spacing;
        }
    }
}
