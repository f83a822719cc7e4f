namespace Duskroll.Core.Chance;

public interface IRandom
{
    /// <summary>A number from 0 to 1.</summary>
    float Value { get; }

    float Range(float min, float max);

    int Range(int min, int max);
}
