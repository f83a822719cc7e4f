using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Unused;

/// <summary>Disables the snapping of a recycling list while it is dragged.</summary>
public sealed class SnapController : Component, IDragBegin, IDragEnd
{
    public required RecyclingList Scroller { get; set; }

    public void OnDragBegin(PointerEvent pointer) => Scroller.Snaps = false;

    public void OnDragEnd(PointerEvent pointer) => Scroller.Snaps = true;
}
