namespace Duskroll.Battle.Sim;

/// The stick on the screen.
public interface IVirtualJoystick
{
    bool Enabled { get; }

    /// At most 1 long.
    Vector2 InputValue { get; }
}
