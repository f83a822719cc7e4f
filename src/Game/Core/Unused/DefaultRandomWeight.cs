namespace Duskroll.Core.Unused;

/// <summary>The weight of an object without an <see cref="IRandomWeight"/>.</summary>
public readonly struct DefaultRandomWeight(SceneObject transform) : IRandomWeight
{
    public float Weight => 1;

    public SceneObject Transform { get; } = transform;
}
