namespace Duskroll.Engine.Interface;

/// <summary>Base of layouts that arrange children in a line.</summary>
public abstract class LinearLayout : LayoutGroup
{
    /// <summary>Distance between neighbouring children.</summary>
    public float Spacing { get; set => SetMeasured(ref field, value); }

    /// <summary>Whether children without a fixed size fill the group across the line.</summary>
    public bool Stretch { get; set => SetMeasured(ref field, value); } = true;

    protected float GetGaps(int count) => Math.Max(0, count - 1) * Spacing;

    /// <summary>Extra space per unit of <see cref="Placement.Grow"/>.</summary>
    protected static float GetGrowth(IReadOnlyList<Placement> items, float room)
    {
        var shares = 0f;
        for (var i = 0; i < items.Count; i++)
            shares += items[i].Grow;
        return shares > 0 ? MathF.Max(0, room) / shares : 0;
    }
}
