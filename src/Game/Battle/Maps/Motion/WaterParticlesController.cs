using Duskroll.Battle.Sim;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Physics;

namespace Duskroll.Battle.Maps.Motion;

/// <summary>Splashes when a tank enters the volume, higher at higher speed.</summary>
public sealed class WaterParticlesController : Component, ITouchListener
{
    /// <summary>Speed of the highest splash, in metres per second.</summary>
    private const float FullSpeed = 20;

    public float DefaultSpeed { get; init; } = 1;

    void ITouchListener.TriggerEntered(Collider own, Collider other)
    {
        if (Get<ParticleEffect>() is not { } splash || other.GetAbove<TankController>() is not { } tank)
            return;
        splash.Speed = DefaultSpeed * MathF.Min(1, MathF.Abs(tank.Velocity) / FullSpeed);
        splash.Play();
    }

    void ITouchListener.TriggerLeft(Collider own, Collider other) => Get<ParticleEffect>()?.Stop();
}
