using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Unused;

/// <summary>Shares drags between a scroll view and the one that contains it: each takes those along its own way.</summary>
public sealed class HorizontalScroll : Component, IDragBegin, IDrag, IDragEnd
{
    private ScrollView _thisScrollRect = null!;

    /// <summary>The containing view; the next one above unless it is set.</summary>
    public ScrollView? AnotherScrollRect { get; set; }

    /// <summary>This view scrolls up and down.</summary>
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
        // Told as the angle from straight up, sideways is between 45° and 135°.
        var sideways = MathF.Abs(way.X) > MathF.Abs(way.Y);
        _thisScrollRect.Enabled = sideways != ThisIsUpAndDown;
        AnotherScrollRect?.Enabled = sideways == ThisIsUpAndDown;
    }
}
