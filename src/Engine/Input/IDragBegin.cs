namespace Duskroll.Engine.Input;

/// A component that hears when its object begins to be dragged.
public interface IDragBegin
{
    void OnDragBegin(PointerEvent pointer);
}
