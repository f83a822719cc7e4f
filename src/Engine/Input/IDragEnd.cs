namespace Duskroll.Engine.Input;

/// A component that hears when its object was dropped.
public interface IDragEnd
{
    void OnDragEnd(PointerEvent pointer);
}
