namespace Duskroll.Engine.Input;

/// <summary>Called when the object is pressed.</summary>
public interface IPointerDown
{
    void OnPointerDown(PointerEvent pointer);
}
