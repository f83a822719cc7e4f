using Duskroll.Battle.Maps.Motion;
using Duskroll.Engine.Animation;
namespace Duskroll.Battle.Unused;

/// <summary>Starts at a random angle with a random speed, so that several objects don't rotate in sync.</summary>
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
