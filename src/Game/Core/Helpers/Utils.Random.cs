namespace Duskroll.Core.Helpers;

public static partial class Utils
{
    /// <summary>Shuffles a list in place.</summary>
    public static void RandomizeItems<T>(IList<T> items)
    {
        for (var n = items.Count; n > 1;)
        {
            var k = RandomGenerator.Shared.Range(0, n--);
            (items[k], items[n]) = (items[n], items[k]);
        }
    }

    /// <summary>Returns a random number that is more likely to be near the middle of the range.</summary>
    [Unused]
    public static float NormalRandomRange(float min, float max)
    {
        var random = RandomGenerator.Shared;
        return (random.Range(min, max) + random.Range(min, max) + random.Range(min, max)) / 3;
    }

    public sealed class Range
    {
        public float Min;
        public float Max;

        [Unused]
        public float RandomValue => RandomGenerator.Shared.Range(Min, Max);

        /// <summary>A random integer, the maximum excluded.</summary>
        public int RandomInt => RandomGenerator.Shared.Range((int)Min, (int)Max);

        [Unused]
        public bool IsZero => Min == 0 && Max == 0;

        public float Middle => (Min + Max) / 2;

        public bool Contain(float value) => Min <= value && value <= Max;
    }
}
