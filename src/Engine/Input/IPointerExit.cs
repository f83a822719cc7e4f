namespace Duskroll.Engine.Input;

/// <summary>Called when a pointer leaves the object.</summary>
public interface IPointerExit
{
    void OnPointerExit(PointerEvent pointer);
}
