namespace Duskroll.Engine.Input;

/// A component that hears when its object is pressed.
public interface IPointerDown
{
    void OnPointerDown(PointerEvent pointer);
}
