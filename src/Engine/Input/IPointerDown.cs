namespace Duskroll.Engine.Input;

/// <summary>A component that hears when its object is pressed.</summary>
public interface IPointerDown
{
    void OnPointerDown(PointerEvent pointer);
}
