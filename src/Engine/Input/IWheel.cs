namespace Duskroll.Engine.Input;

/// A component that answers the wheel over its object.
public interface IWheel
{
    /// False leaves it to the parents.
    bool OnWheel(PointerEvent pointer);
}
