using Duskroll.Engine.Input;
using Duskroll.Engine.Platform;

namespace Duskroll.Battle.Sim;

// Keyboard and mouse: A, D, W and S lean on the stick, the space bar fires, the right button changes the scope.
public sealed partial class InputController
{
    private void ReadKeys()
    {
        if (Device.IsPhone)
            return;
        var devices = Host.Get<Devices>();
        if (_virtualJoystick is null or { Enabled: true })
        {
            _direction.X = Leaning(devices, Key.A, Key.D) ?? _direction.X;
            _direction.Y = Leaning(devices, Key.S, Key.W) ?? _direction.Y;
        }
        var fires = devices.IsHeld(Key.Space);
        if (devices.IsPressed(Key.Space))
            FireTap(false);
        else if (fires || (_fireActive && _tap is not { IsDone: false }))
            FirePress(fires);
        _fireActive = fires;
        if (devices.IsPressed(MouseButton.Right))
            ScopePress();
    }

    private static float? Leaning(Devices devices, Key back, Key ahead) =>
        devices.IsHeld(back) ? -1 : devices.IsHeld(ahead) ? 1 : null;
}
