namespace Duskroll.Engine.Input;

/// A component that hears when a pointer leaves its object.
public interface IPointerExit
{
    void OnPointerExit(PointerEvent pointer);
}
