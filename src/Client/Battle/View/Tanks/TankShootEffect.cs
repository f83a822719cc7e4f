using Duskroll.Engine.Animation;
using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View.Tanks;

/// <summary>Effect of shots at the muzzle; one instance is reused for all shots of a tank with the same ammunition.</summary>
public sealed class TankShootEffect(ParticleEffect particles) : Component
{
    /// <summary>Tracer: a single particle that flies to the target.</summary>
    public ParticleEffect? Trail { get; init; }

    /// <summary>Flight time of the tracer in seconds, by distance.</summary>
    public Curve TrailLifetimeCurve { get; init; } = Curve.Constant(0.5f);

    /// <summary>Dust below the muzzle.</summary>
    public ParticleEffect? Dust { get; init; }

    /// <summary>Moves the effect to the muzzle; both must be children of the turret.</summary>
    public void SetUp(SceneObject firePivot)
    {
        particles.Object.LocalPosition = firePivot.LocalPosition;
        particles.Object.LocalRotation = firePivot.LocalRotation;
    }

    /// <summary>Plays a shot at a position; with a zero position the tracer flies out of sight. In the gun's own scope
    /// (<paramref name="isSeen"/> is false) only the tracer is visible.</summary>
    public void Play(Vector3 position, Vector3 direction, bool isSeen = true)
    {
        var muzzle = particles.Object.Position;
        if (Trail != null)
        {
            var isTold = position != Vector3.Zero;
            Trail.Lifetime = TrailLifetimeCurve.At(isTold ? Vector3.Distance(muzzle, position) : TrailLifetimeCurve.Length);
            if (isTold)
                Trail.Object.LookAt(position);
            else
                Trail.Object.LocalRotation = Quaternion.Identity;
        }
        if (!isSeen)
        {
            Trail?.Play();
            return;
        }
        if (Dust != null)
            Dust.Object.Position = muzzle with { Y = 0.1f };
        particles.Play();
    }
}
