namespace Duskroll.Engine.Input;

/// <summary>A component that hears when a pointer comes over its object or something below it.</summary>
public interface IPointerEnter
{
    void OnPointerEnter(PointerEvent pointer);
}
