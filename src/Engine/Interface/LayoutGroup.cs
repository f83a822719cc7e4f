namespace Duskroll.Engine.Interface;

/// <summary>Places its children itself: the active ones that do not ignore it, in sibling order.</summary>
public abstract class LayoutGroup : Widget
{
    private readonly List<Placement> _items = [];

    public Edges Padding { get; set => SetMeasured(ref field, value); }

    /// <summary>Where the children lie in room that they do not fill.</summary>
    public Anchor Align { get; set => SetMeasured(ref field, value); } = Anchor.TopLeft;

    /// <summary>Puts the children into the rectangle as it is now.</summary>
    internal void Arrange() => Arrange(GetItems(), Rect.Inset(Padding));

    protected internal override float MeasureWidth() => MeasureWidth(GetItems()) + Padding.Horizontal;

    protected internal override float MeasureHeight(float width) =>
        MeasureHeight(GetItems(), width - Padding.Horizontal) + Padding.Vertical;

    protected abstract float MeasureWidth(IReadOnlyList<Placement> items);

    protected abstract float MeasureHeight(IReadOnlyList<Placement> items, float width);

    protected abstract void Arrange(IReadOnlyList<Placement> items, Rect room);

    /// <summary>While it is off, its children lie where they place themselves.</summary>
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
