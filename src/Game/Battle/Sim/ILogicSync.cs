namespace Duskroll.Battle.Sim;

/// <summary>The simulation's state that a tank's model follows.</summary>
public interface ILogicSync
{
    SceneObject TankTransform { get; }

    SceneObject TurretTransform { get; }

    /// <summary>Forward speed in metres per second, negative in reverse.</summary>
    float Velocity { get; }

    float MaxSpeed { get; }

    bool IsAlive { get; }

    /// <summary>Interpolation factor of this frame, from 0 to 1; 1 sets the model to the tank's position.</summary>
    float LerpFactor { get; }
}
