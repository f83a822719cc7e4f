using Duskroll.Battle.Sim;

namespace Duskroll.Tests.Battle.View;

/// <summary>A stand-in for the tank to which the tested model belongs.</summary>
internal sealed class Follower : ILogicSync
{
    public SceneObject TankTransform { get; } = new("Tank");

    public SceneObject TurretTransform { get; } = new("Turret");

    public float Velocity { get; set; }

    public float MaxSpeed { get; set; } = 10;

    public bool IsAlive { get; set; } = true;

    public float LerpFactor { get; set; } = 1;
}
