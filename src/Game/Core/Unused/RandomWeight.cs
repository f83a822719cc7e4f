/*
 * Gives its scene object a weight, 1 by default, through IRandomWeight.
 */
namespace Duskroll.Core.Unused;

public sealed class RandomWeight : Component, IRandomWeight
{
    /// <summary>From 0 to 1.</summary>
    public float Weight { get; init; } = 1;

    public SceneObject Transform => Object;
}
