namespace Duskroll.Engine.Input;

/// <summary>Called when the pointer that pressed the object is released anywhere, or cancelled.</summary>
public interface IPointerUp
{
    void OnPointerUp(PointerEvent pointer);
}
