namespace Duskroll.Engine.Input;

/// <summary>Called when the object was pressed and released, after all <see cref="IPointerUp"/> calls.</summary>
public interface IPointerClick
{
    void OnPointerClick(PointerEvent pointer);
}
