namespace Duskroll.Core.Chance;

public interface IRandom
{
    /// 0 to 1.
    float Value { get; }

    float Range(float min, float max);

    int Range(int min, int max);
}
