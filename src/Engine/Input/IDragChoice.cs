namespace Duskroll.Engine.Input;

/// <summary>A component that can be dragged in some directions only, and leaves the others to its parents.</summary>
public interface IDragChoice
{
    bool WantsDrag(Vector2 way);
}
