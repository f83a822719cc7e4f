/*
 * Gives its scene object a selection weight, 1 unless set.
 */
namespace Duskroll.Core.Chance;

public sealed class RandomWeight : Component, IRandomWeight
{
    /// 0 to 1.
    public float Weight { get; init; } = 1;

    public SceneObject Transform => Object;
}
