using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View.Tanks;

/// What is seen where a shell lands: one instance serves all hits of a tank with one kind of ammo.
public sealed class TankHitEffect(ParticleEffect particles) : Component
{
    /// Metres that the effect is moved off the surface.
    public float DisTimes { get; init; } = 0.2f;

    public void Play(Vector3 position, Vector3 direction)
    {
        particles.Object.SetPose(position + (direction * DisTimes), Maths.LookRotation(direction));
        particles.Play();
    }
}
