namespace Duskroll.Engine.Input;

/// <summary>A component that answers the wheel over its object.</summary>
public interface IWheel
{
    /// <summary>False leaves it to the parents.</summary>
    bool OnWheel(PointerEvent pointer);
}
