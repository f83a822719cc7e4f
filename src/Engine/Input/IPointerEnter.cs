namespace Duskroll.Engine.Input;

/// <summary>Called when a pointer moves over the object or a descendant.</summary>
public interface IPointerEnter
{
    void OnPointerEnter(PointerEvent pointer);
}
