using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View.Tanks;

/// <summary>Effect of impacts; one instance is reused for all hits of a tank with the same ammunition.</summary>
public sealed class TankHitEffect(ParticleEffect particles) : Component
{
    /// <summary>Distance of the effect from the surface in metres.</summary>
    public float DisTimes { get; init; } = 0.2f;

    public void Play(Vector3 position, Vector3 direction)
    {
        particles.Object.SetPose(position + (direction * DisTimes), Maths.LookRotation(direction));
        particles.Play();
    }
}
