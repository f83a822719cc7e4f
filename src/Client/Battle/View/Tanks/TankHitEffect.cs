using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View.Tanks;

/// <summary>What is seen where a shell lands: one instance serves all hits of a tank with one kind of ammo.</summary>
public sealed class TankHitEffect(ParticleEffect particles) : Component
{
    /// <summary>Metres that the effect is moved off the surface.</summary>
    public float DisTimes { get; init; } = 0.2f;

    public void Play(Vector3 position, Vector3 direction)
    {
        particles.Object.SetPose(position + (direction * DisTimes), Maths.LookRotation(direction));
        particles.Play();
    }
}
