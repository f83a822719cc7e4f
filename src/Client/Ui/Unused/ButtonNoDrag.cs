/*
 * Raises one click callback from two paths, a pointer release and Submit; only the pointer path
 * checks the button's state and dragging.
 */
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Ui.Unused;

/// <summary>A button for lists that doesn't react when a drag starts on it.</summary>
public sealed class ButtonNoDrag : Control
{
    public Action? OnClick { get; set; }

    public PanelStyle Style { get; init; } = Look.Plate;

    public override void OnPointerUp(PointerEvent pointer)
    {
        base.OnPointerUp(pointer);
        // A release that ends a drag is ignored, so dragging a list by this button doesn't click
        // it.
        if (ActiveInScene && Placement.IsInteractable && !pointer.IsDragging)
            OnClick.Raise();
    }

    protected override void Submit() => OnClick.Raise();

    protected override void Paint(Painter painter) => painter.Panel(Rect, Style);
}
