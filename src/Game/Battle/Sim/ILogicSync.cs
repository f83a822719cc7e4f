namespace Duskroll.Battle.Sim;

/// What a tank's model reads of the tank that it follows.
public interface ILogicSync
{
    SceneObject TankTransform { get; }

    SceneObject TurretTransform { get; }

    /// Signed forward speed.
    float Velocity { get; }

    float MaxSpeed { get; }

    bool IsAlive { get; }

    /// How much of the way to the tank the model goes in this frame; 1 sticks to it.
    float LerpFactor { get; }
}
