namespace Duskroll.Engine.Input;

/// A component that hears when its object was pressed and released. Runs after all components saw the release.
public interface IPointerClick
{
    void OnPointerClick(PointerEvent pointer);
}
