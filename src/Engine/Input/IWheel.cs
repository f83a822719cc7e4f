namespace Duskroll.Engine.Input;

/// <summary>Handles the mouse wheel over its object.</summary>
public interface IWheel
{
    /// <summary>Returns false to pass the event on to the parents.</summary>
    bool OnWheel(PointerEvent pointer);
}
