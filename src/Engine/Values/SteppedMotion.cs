namespace Duskroll.Engine.Values;

/// <summary>Interpolation and extrapolation of poses that only change in physics steps, or when a server's state arrives. Frames come at
/// other times: whatever showed the latest pose would move in jerks.</summary>
public sealed class SteppedMotion
{
    /// <summary>Speed in metres per second that nothing reaches: it was moved to another place.</summary>
    private const float Leap = 90;

    /// <summary>Acceleration in metres per second squared that no vehicle reaches: it was pushed, or the server has corrected its
    /// position.</summary>
    private const float Jolt = 18;

    /// <summary>Seconds without a new pose after which the movement isn't continued any more.</summary>
    private const float Patience = 0.35f;

    private Sample _former;
    private Sample _latest = new(double.NegativeInfinity, default, default);
    private float _speed;

    /// <summary>Share of the last movement that is continued: less than 1 after a jolt.</summary>
    private float _steadiness;

    /// <summary>Adds the pose that was true at a time in seconds. Ignored when the time is still the same.</summary>
    public void Add(double time, Vector3 position, Quaternion rotation)
    {
        var passed = (float)(time - _latest.Time);
        if (passed == 0)
            return;
        var (sample, speed) = (new Sample(time, position, rotation), Vector3.Distance(_latest.Position, position) / passed);
        var isMovement = passed is > 0 and < Patience && speed < Leap;
        (_former, _latest) = (isMovement ? _latest : sample with { Time = time - Clock.PhysicsDelta }, sample);
        _steadiness = isMovement ? MathF.Min((_speed + (Jolt * passed)) / speed, 1) : 1;
        _speed = isMovement ? speed : 0;
    }

    /// <summary>The pose at any time since the last but one that was added; after the last one, the movement goes on.</summary>
    public (Vector3 Position, Quaternion Rotation) At(double time)
    {
        var share = (float)((Math.Min(time, _latest.Time + Patience) - _former.Time) / (_latest.Time - _former.Time));
        var way = share > 1 ? 1 + ((share - 1) * _steadiness) : share;
        return (Vector3.Lerp(_former.Position, _latest.Position, way), Quaternion.Lerp(_former.Rotation, _latest.Rotation, share));
    }

    private readonly record struct Sample(double Time, Vector3 Position, Quaternion Rotation);
}
