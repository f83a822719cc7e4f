/*
 * Moves a camera of its own smoothly between views. StoreCameraInitialPosition first copies the
 * garage camera's pose and field of view, then ViewSupplyBoxes records the present pose as the
 * start and resets the time, and OnFrame blends towards the target until the time is up.
 */
using Duskroll.Engine.Animation;
using Duskroll.Engine.Drawing;

namespace Duskroll.Garage.Windows;

/// <summary>Camera flight from the player's tank to other tanks or prizes in the scene.</summary>
public sealed class SupplyBoxCamera : Component
{
    private const float Seconds = 0.5f;

    private static readonly Curve _curve = Curve.Ease(0, 1, Seconds);

    private (Vector3 From, Quaternion Turn, float Width) _start;
    private Parade.View _target;
    /// <summary>
    /// Starts at the full duration, so nothing moves before the first target is set.
    /// </summary>
    private float _time = Seconds;

    /// <summary>Starts at the position of the garage's camera.</summary>
    public void StoreCameraInitialPosition(Camera garage)
    {
        Object.SetPose(garage.Object.Position, garage.Object.Rotation);
        Get<Camera>()!.FieldOfView = garage.FieldOfView;
        // Forgets the last view, so that the same one can be flown to again.
        _target = default;
    }

    /// <summary>Flies to a view.</summary>
    public void ViewSupplyBoxes(Parade.View target)
    {
        // Repeating the current target must not restart the flight.
        if (_target == target)
            return;
        (_start, _target, _time) = ((Object.LocalPosition, Object.LocalRotation, Get<Camera>()!.FieldOfView), target, 0);
    }

    protected override void OnFrame()
    {
        if (_time >= Seconds)
            return;
        _time += Clock.UnscaledDelta;
        var part = _curve.At(_time);
        Object.LocalPosition = Maths.Lerp(_start.From, _target.From, part);
        Object.LocalRotation = Maths.Slerp(_start.Turn, Maths.LookRotation(_target.To - _target.From), part);
        Get<Camera>()!.FieldOfView = Maths.Lerp(_start.Width, _target.Width, part);
    }
}
