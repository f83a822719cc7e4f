/*
 * Turns a wheel, or another rotating part, about its local axis by the distance its object has
 * moved since the last frame.
 */
namespace Duskroll.Battle.View.Tanks;

/// <summary>Rotates a wheel according to the distance it has moved.</summary>
public sealed class TankVisualWheel : Component
{
    private Vector3 _lastPosition;

    /// <summary>Radius in metres; 0 disables the rotation.</summary>
    public float WheelRadius { get; init; } = 0.3f;

    public Vector3 Axis { get; init; } = Vector3.UnitX;

    protected override void OnEnabled() => _lastPosition = Object.Position;

    protected override void OnFrame()
    {
        var position = Object.Position;
        if (WheelRadius > 0 && position != _lastPosition)
        {
            // The parent serves as reference because its axes do not spin with the wheel.
            var way = Rolling.Distance(_lastPosition, position, Object.Parent ?? Object);
            // Distance over radius is the angle in radians: 0.3 m at radius 0.3 turns it by 1.
            // Normalizing stops rounding errors from building up.
            Object.LocalRotation = Quaternion.Normalize(Object.LocalRotation * Quaternion.CreateFromAxisAngle(Axis, way / WheelRadius));
        }
        _lastPosition = position;
    }
}
