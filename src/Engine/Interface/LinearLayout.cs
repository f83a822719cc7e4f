namespace Duskroll.Engine.Interface;

/// <summary>One child after the other.</summary>
public abstract class LinearLayout : LayoutGroup
{
    /// <summary>The room between two children.</summary>
    public float Spacing { get; set => SetMeasured(ref field, value); }

    /// <summary>Across the line, children without a size of their own fill the group.</summary>
    public bool Stretch { get; set => SetMeasured(ref field, value); } = true;

    protected float GetGaps(int count) => Math.Max(0, count - 1) * Spacing;

    /// <summary>What is left over for each share of growth.</summary>
    protected static float GetGrowth(IReadOnlyList<Placement> items, float room)
    {
        var shares = 0f;
        for (var i = 0; i < items.Count; i++)
            shares += items[i].Grow;
        return shares > 0 ? MathF.Max(0, room) / shares : 0;
    }
}
