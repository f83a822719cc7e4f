namespace Duskroll.Battle.Sim;

/// <summary>The stick on the screen.</summary>
public interface IVirtualJoystick
{
    bool Enabled { get; }

    /// <summary>At most 1 long.</summary>
    Vector2 InputValue { get; }
}
