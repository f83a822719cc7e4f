using Duskroll.Engine.Input;
using Duskroll.Engine.Platform;

namespace Duskroll.Battle.Sim;

// Keyboard and mouse: WASD move, space fires, the right button changes the scope. The captured mouse turns the turret, and its left button
// fires, too.
public sealed partial class InputController
{
    /// <summary>Rotation of the turret per unit of mouse movement, in degrees.</summary>
    private const float TurnPerStep = 0.1f;

    /// <summary>True while the player aims with the captured mouse. This counts as a continuous drag: the aim is fixed in world
    /// space.</summary>
    public bool AimsWithMouse { get; private set; }

    private void ReadMouse(Devices devices)
    {
        if (devices.Touches.Count > 0)
            AimsWithMouse = false;
        else if (devices.IsMouseCaught)
            AimsWithMouse = true;
    }

    private void ReadKeys()
    {
        if (Device.IsPhone)
            return;
        var devices = Host.Get<Devices>();
        if (_virtualJoystick is null or { Enabled: true })
        {
            _direction.X = Leaning(devices, (Key.A, -1), (Key.D, 1)) ?? _direction.X;
            _direction.Y = Leaning(devices, (Key.W, 1), (Key.S, -1)) ?? _direction.Y;
        }
        var isCaught = devices.IsMouseCaught;
        var fires = devices.IsHeld(Key.Space) || (isCaught && devices.IsHeld(MouseButton.Left));
        if (devices.IsPressed(Key.Space) || (isCaught && devices.IsPressed(MouseButton.Left)))
            FireTap(false);
        else if (fires || (_fireActive && _tap is not { IsDone: false }))
            FirePress(fires);
        _fireActive = fires;
        if (devices.IsPressed(MouseButton.Right))
            ScopePress();
    }

    /// <summary>When both keys are held, the first one wins.</summary>
    private static float? Leaning(Devices devices, (Key Key, float Way) first, (Key Key, float Way) second) =>
        devices.IsHeld(first.Key) ? first.Way : devices.IsHeld(second.Key) ? second.Way : null;
}
