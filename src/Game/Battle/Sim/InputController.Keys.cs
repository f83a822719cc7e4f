using Duskroll.Engine.Input;
using Duskroll.Engine.Platform;

namespace Duskroll.Battle.Sim;

// Keyboard and mouse: WASD move, space fires, the right button changes the scope. The captured mouse turns the turret, and its left button
// fires, too.
public sealed partial class InputController
{
    /// <summary>Rotation of the turret per unit of mouse movement, in degrees.</summary>
    private const float TurnPerStep = 0.1f;

    /// <summary>Number of the frame in which the keys were last read.</summary>
    private long _keysReadIn;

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

    /// <summary>When opposite keys are held, the first one wins.</summary>
    private void ReadDirection(bool includesReleased)
    {
        if (Device.IsPhone)
            return;
        var devices = Host.Get<Devices>();
        _direction.X = IsDown(Key.A) ? -1 : IsDown(Key.D) ? 1 : _direction.X;
        _direction.Y = IsDown(Key.W) ? 1 : IsDown(Key.S) ? -1 : _direction.Y;

        bool IsDown(Key key) => devices.IsHeld(key) || (includesReleased && devices.IsPressed(key));
    }

    /// <summary>Reads the keys that fire and change the scope, once a frame.</summary>
    private void ReadKeys()
    {
        if (Device.IsPhone || _keysReadIn == Clock.Frame)
            return;
        _keysReadIn = Clock.Frame;
        var devices = Host.Get<Devices>();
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
}
