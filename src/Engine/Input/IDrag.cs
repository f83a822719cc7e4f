namespace Duskroll.Engine.Input;

/// A component that hears each movement while its object is dragged.
public interface IDrag
{
    void OnDrag(PointerEvent pointer);
}
