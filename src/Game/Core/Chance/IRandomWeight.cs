namespace Duskroll.Core.Chance;

/// How likely an object is to be chosen among its siblings.
public interface IRandomWeight
{
    float Weight { get; }

    SceneObject Transform { get; }
}
