/*
 * Turns the object by a step scaled to each frame's duration, from OnStart until Stop puts back
 * the rotation saved there.
 */
namespace Duskroll.Engine.Animation;

/// <summary>Rotates its object around an axis while enabled.</summary>
public class SimpleRotator : Component
{
    private Quaternion _orignalRotation;
    private bool _running;

    public Vector3 Axis { get; init; } = Vector3.UnitY;

    /// <summary>Degrees per second.</summary>
    public float RotationSpeed { get; set; }

    /// <summary>Stops and restores the initial rotation.</summary>
    [Unused]
    public void Stop()
    {
        // Before OnStart no rotation is saved, so restoring would write an all-zero quaternion.
        if (!_running)
            return;
        _running = false;
        Object.LocalRotation = _orignalRotation;
    }

    protected override void OnStart()
    {
        if (_running)
            return;
        _running = true;
        _orignalRotation = Object.LocalRotation;
    }

    protected override void OnFrame()
    {
        // Multiplying on the right turns about the object's own axis; 90 degrees per second over
        // 0.5 s adds 45 degrees.
        if (_running)
            Object.LocalRotation *= Quaternion.CreateFromAxisAngle(Vector3.Normalize(Axis), RotationSpeed * Clock.Delta * Maths.ToRadians);
    }
}
