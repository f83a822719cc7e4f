namespace Duskroll.Core.Chance;

/// The weight of an object that carries none.
public readonly struct DefaultRandomWeight(SceneObject transform) : IRandomWeight
{
    public float Weight => 1;

    public SceneObject Transform { get; } = transform;
}
