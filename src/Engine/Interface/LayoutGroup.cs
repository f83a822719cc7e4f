namespace Duskroll.Engine.Interface;

/// <summary>Base of widgets that arrange their children: the active ones without <see cref="Placement.IgnoresLayout"/>, in sibling
/// order.</summary>
public abstract class LayoutGroup : Widget
{
    private readonly List<Placement> _items = [];

    public Edges Padding { get; set => SetMeasured(ref field, value); }

    /// <summary>Alignment of the children when there is room left.</summary>
    public Anchor Align { get; set => SetMeasured(ref field, value); } = Anchor.TopLeft;

    /// <summary>Arranges the children in the current rectangle.</summary>
    internal void Arrange() => Arrange(GetItems(), Rect.Inset(Padding));

    protected internal override float MeasureWidth() => MeasureWidth(GetItems()) + Padding.Horizontal;

    protected internal override float MeasureHeight(float width) =>
        MeasureHeight(GetItems(), width - Padding.Horizontal) + Padding.Vertical;

    protected abstract float MeasureWidth(IReadOnlyList<Placement> items);

    protected abstract float MeasureHeight(IReadOnlyList<Placement> items, float width);

    protected abstract void Arrange(IReadOnlyList<Placement> items, Rect room);

    /// <summary>While the group is disabled, its children use their own positions.</summary>
    internal override void OnSwitched()
    {
        Placement.ContentChanged();
        Placement.Invalidate();
    }

    internal override void OnAttached(SceneObject? former)
    {
        base.OnAttached(former);
        Placement.Group = this;
    }

    private List<Placement> GetItems()
    {
        _items.Clear();
        foreach (var child in Object.ChildList)
        {
            if (child is { Active: true, Placement: { IgnoresLayout: false } item })
                _items.Add(item);
        }
        return _items;
    }
}
