namespace Duskroll.Engine.Input;

/// <summary>A component that hears when its object was dropped.</summary>
public interface IDragEnd
{
    void OnDragEnd(PointerEvent pointer);
}
