namespace Duskroll.Engine.Input;

/// <summary>Called when the object is dropped.</summary>
public interface IDragEnd
{
    void OnDragEnd(PointerEvent pointer);
}
