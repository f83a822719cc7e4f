namespace Duskroll.Engine.Input;

/// <summary>Called when dragging of the object begins.</summary>
public interface IDragBegin
{
    void OnDragBegin(PointerEvent pointer);
}
