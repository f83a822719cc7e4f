namespace Duskroll.Battle.View;

/// The stick on the screen.
public interface IVirtualJoystick
{
    bool Enabled { get; }

    /// At most 1 long.
    Vector2 InputValue { get; }
}
