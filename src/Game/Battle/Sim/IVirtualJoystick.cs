namespace Duskroll.Battle.Sim;

/// <summary>The on-screen joystick.</summary>
public interface IVirtualJoystick
{
    bool Enabled { get; }

    /// <summary>Length 0 to 1.</summary>
    Vector2 InputValue { get; }
}
