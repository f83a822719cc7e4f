namespace Duskroll.Engine.Input;

/// <summary>A component that hears when its object was pressed and released. Runs after all components saw the release.</summary>
public interface IPointerClick
{
    void OnPointerClick(PointerEvent pointer);
}
