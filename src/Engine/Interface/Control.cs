using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Engine.Interface;

/// Something to press, turn or write into.
public abstract class Control : Widget
{
    internal bool LooksDisabled => !Placement.IsInteractable;

    internal bool ShowsFocus => false;

    internal void PaintFocus(Painter painter) => painter.Panel(Rect.Inset(-6), Look.Focus);
}
