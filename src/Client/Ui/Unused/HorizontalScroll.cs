using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Unused;

/// <summary>For nested scroll views: passes each drag to the view that scrolls in its direction.</summary>
public sealed class HorizontalScroll : Component, IDragBegin, IDrag, IDragEnd
{
    private ScrollView _thisScrollRect = null!;

    /// <summary>The outer view; by default the next one above.</summary>
    public ScrollView? AnotherScrollRect { get; set; }

    /// <summary>Whether the inner view scrolls vertically.</summary>
    public bool ThisIsUpAndDown { get; set; }

    public void OnDragBegin(PointerEvent pointer)
    {
        AnotherScrollRect?.OnDragBegin(pointer);
        Choose(pointer.Delta);
    }

    public void OnDrag(PointerEvent pointer)
    {
        AnotherScrollRect?.OnDrag(pointer);
        Choose(pointer.Delta);
    }

    public void OnDragEnd(PointerEvent pointer)
    {
        AnotherScrollRect?.OnDragEnd(pointer);
        _thisScrollRect.Enabled = true;
        AnotherScrollRect?.Enabled = true;
    }

    protected override void OnCreated()
    {
        _thisScrollRect = Get<ScrollView>()!;
        AnotherScrollRect ??= Object.Parent?.GetAbove<ScrollView>(inactive: true);
    }

    private void Choose(Vector2 way)
    {
        // More than 45° from the vertical counts as sideways.
        var sideways = MathF.Abs(way.X) > MathF.Abs(way.Y);
        _thisScrollRect.Enabled = sideways != ThisIsUpAndDown;
        AnotherScrollRect?.Enabled = sideways == ThisIsUpAndDown;
    }
}
