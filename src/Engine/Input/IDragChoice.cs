namespace Duskroll.Engine.Input;

/// <summary>Decides by direction whether to handle a drag or leave it to a parent.</summary>
public interface IDragChoice
{
    bool WantsDrag(Vector2 way);
}
