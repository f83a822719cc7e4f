namespace Duskroll.Engine.Input;

/// <summary>Receives every movement while the object is being dragged.</summary>
public interface IDrag
{
    void OnDrag(PointerEvent pointer);
}
