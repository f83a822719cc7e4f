namespace Duskroll.Engine.Animation;

/// <summary>Turns its object about an axis for as long as it is switched on.</summary>
public class SimpleRotator : Component
{
    private Quaternion _orignalRotation;
    private bool _running;

    public Vector3 Axis { get; init; } = Vector3.UnitY;

    /// <summary>Degrees a second.</summary>
    public float RotationSpeed { get; set; }

    /// <summary>Stands as it stood at first.</summary>
    [Unused]
    public void Stop()
    {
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
        if (_running)
            Object.LocalRotation *= Quaternion.CreateFromAxisAngle(Vector3.Normalize(Axis), RotationSpeed * Clock.Delta * Maths.ToRadians);
    }
}
