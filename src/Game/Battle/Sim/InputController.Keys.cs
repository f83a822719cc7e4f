using Duskroll.Engine.Input;

namespace Duskroll.Battle.Sim;

// Keyboard and mouse: WASD move, space fires, the right button changes the scope. The captured mouse turns the turret, and its left button
// fires, too.
public sealed partial class InputController
{
    /// <summary>Rotation of the turret per unit of mouse movement, in degrees.</summary>
    private const float TurnPerStep = 0.1f;

    /// <summary>Reads the keys that are held, and those that were released within the frame, which may be a slow one. When opposite keys
    /// are held, the first one wins.</summary>
    private void ReadKeys(Devices devices, ref Vector2 stick, ref bool fires)
    {
        fires |= IsDown(Key.Space)
            || (devices.IsMouseCaught && (devices.IsHeld(MouseButton.Left) || devices.IsPressed(MouseButton.Left)));
        if (devices.IsPressed(MouseButton.Right))
            ScopePress();
        if (_virtualJoystick is null or { Enabled: true })
            stick = new(IsDown(Key.A) ? -1 : IsDown(Key.D) ? 1 : stick.X, IsDown(Key.W) ? 1 : IsDown(Key.S) ? -1 : stick.Y);

        bool IsDown(Key key) => devices.IsHeld(key) || devices.IsPressed(key);
    }
}
