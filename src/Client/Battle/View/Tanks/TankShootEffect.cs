using Duskroll.Engine.Animation;
using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View.Tanks;

/// <summary>What is seen at a gun when it fires: one instance serves all shots of a tank with one kind of ammo.</summary>
public sealed class TankShootEffect(ParticleEffect particles) : Component
{
    /// <summary>The tracer: a single light that flies to the target.</summary>
    public ParticleEffect? Trail { get; init; }

    /// <summary>From the distance to the target to the seconds that the tracer flies.</summary>
    public Curve TrailLifetimeCurve { get; init; } = Curve.Constant(0.5f);

    /// <summary>What the blast raises from the ground below the muzzle.</summary>
    public ParticleEffect? Dust { get; init; }

    /// <summary>Puts the effect at the muzzle; both lie below the turret.</summary>
    public void SetUp(SceneObject firePivot)
    {
        particles.Object.LocalPosition = firePivot.LocalPosition;
        particles.Object.LocalRotation = firePivot.LocalRotation;
    }

    /// <summary>Shows a shot at a point. Where no point is told, the tracer flies on until it is out of sight. Through the gun's own
    /// scope only the tracer is seen.</summary>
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
