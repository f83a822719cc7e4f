namespace Duskroll.Battle.Sim;

/// <summary>What a tank's model reads of the tank that it follows.</summary>
public interface ILogicSync
{
    SceneObject TankTransform { get; }

    SceneObject TurretTransform { get; }

    /// <summary>Signed forward speed.</summary>
    float Velocity { get; }

    float MaxSpeed { get; }

    bool IsAlive { get; }

    /// <summary>How much of the way to the tank the model goes in this frame; 1 sticks to it.</summary>
    float LerpFactor { get; }
}
