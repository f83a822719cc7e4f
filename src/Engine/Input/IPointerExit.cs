namespace Duskroll.Engine.Input;

/// <summary>A component that hears when a pointer leaves its object.</summary>
public interface IPointerExit
{
    void OnPointerExit(PointerEvent pointer);
}
