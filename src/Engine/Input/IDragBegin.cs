namespace Duskroll.Engine.Input;

/// <summary>A component that hears when its object begins to be dragged.</summary>
public interface IDragBegin
{
    void OnDragBegin(PointerEvent pointer);
}
