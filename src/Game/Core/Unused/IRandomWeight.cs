namespace Duskroll.Core.Unused;

/// <summary>How likely an object is to be chosen among its siblings.</summary>
public interface IRandomWeight
{
    float Weight { get; }

    SceneObject Transform { get; }
}
