namespace Duskroll.Engine.Interface;

/// One child after the other.
public abstract class LinearLayout : LayoutGroup
{
    /// The room between two children.
    public float Spacing { get; set => SetMeasured(ref field, value); }

    /// Across the line, children without a size of their own fill the group.
    public bool Stretch { get; set => SetMeasured(ref field, value); } = true;

    protected float GetGaps(int count) => Math.Max(0, count - 1) * Spacing;

    /// What is left over for each share of growth.
    protected static float GetGrowth(IReadOnlyList<Placement> items, float room)
    {
        var shares = 0f;
        for (var i = 0; i < items.Count; i++)
            shares += items[i].Grow;
        return shares > 0 ? MathF.Max(0, room) / shares : 0;
    }
}
