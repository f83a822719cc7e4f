namespace Duskroll.Engine.Input;

/// <summary>A component that hears when the pointer that pressed its object is released, wherever that is, or was taken away.</summary>
public interface IPointerUp
{
    void OnPointerUp(PointerEvent pointer);
}
