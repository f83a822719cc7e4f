namespace Duskroll.Engine.Input;

/// <summary>A component that hears each movement while its object is dragged.</summary>
public interface IDrag
{
    void OnDrag(PointerEvent pointer);
}
