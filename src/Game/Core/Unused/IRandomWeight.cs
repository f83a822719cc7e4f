namespace Duskroll.Core.Unused;

/// <summary>Weight of an object in a random choice among its siblings.</summary>
public interface IRandomWeight
{
    float Weight { get; }

    SceneObject Transform { get; }
}
