using Duskroll.Battle.Maps.Motion;
using Duskroll.Engine.Animation;
namespace Duskroll.Battle.Unused;

/// <summary>Begins anywhere, and turns at a speed of its own: of several none goes in step with another.</summary>
public sealed class EnhancedRotator : SimpleRotator
{
    public FloatRange SpeedRange { get; init; }

    protected override void OnStart()
    {
        RotationSpeed = SpeedRange.RandomValue(Host.Random);
        Object.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.Normalize(Axis), Host.Random.Range(0, 360) * Maths.ToRadians);
        base.OnStart();
    }
}
