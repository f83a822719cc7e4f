namespace Duskroll.Core.Unused;

/// <summary>The weight of an object that carries none.</summary>
public readonly struct DefaultRandomWeight(SceneObject transform) : IRandomWeight
{
    public float Weight => 1;

    public SceneObject Transform { get; } = transform;
}
