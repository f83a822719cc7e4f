namespace Duskroll.Engine.Input;

/// A component that hears when a pointer comes over its object or something below it.
public interface IPointerEnter
{
    void OnPointerEnter(PointerEvent pointer);
}
