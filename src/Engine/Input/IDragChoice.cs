namespace Duskroll.Engine.Input;

/// A component that can be dragged in some directions only, and leaves the others to its parents.
public interface IDragChoice
{
    bool WantsDrag(Vector2 way);
}
