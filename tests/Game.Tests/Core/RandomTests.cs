/*
 * Checks the random helpers of the game: shuffles, single picks, whole-number ranges and the
 * seeded generator beneath them. The inherited host is entered for the whole test, and a test that
 * needs a known seed enters a second host inside it.
 */
namespace Duskroll.Tests.Core;

public sealed class RandomTests : RunTest
{
    [Fact]
    public void ARunCanBeRepeatedWithItsShuffles()
    {
        Assert.Equal(Shuffles(), Shuffles());

        static int[] Shuffles()
        {
            // Each call enters a new host with seed 3, so both start from the same state and must
            // draw the same 41 numbers.
            using var host = new Host(new ManualTime(), seed: 3);
            using var _ = host.Enter();
            var list = Enumerable.Range(0, 20).ToList();
            Utils.RandomizeItems(list);
            return [.. list, .. list.Randomize(), list.RandomElement()];
        }
    }

    [Fact]
    public void AShuffleKeepsEveryItemAndIsNewEachTime()
    {
        var items = Enumerable.Range(0, 50).ToArray();
        var shuffled = items.Randomize();
        // The sequence is lazy: each enumeration draws a new order.
        Assert.NotEqual(shuffled.ToArray(), shuffled.ToArray());
        Assert.Equal(items, shuffled.Order());
        Assert.Throws<ArgumentOutOfRangeException>(() => Array.Empty<int>().RandomElement());
    }

    [Fact]
    public void TheSeededGeneratorIsXorshift()
    {
        var random = new RandomGenerator(1);
        uint x = 1, y = (1812433253 * x) + 1, z = (1812433253 * y) + 1, w = (1812433253 * z) + 1;
        var t = x ^ (x << 11);
        var next = w ^ (w >> 19) ^ t ^ (t >> 8);
        Assert.Equal((next & 0x7FFFFF) * 1.192093e-7f, random.Value);

        random.Seed = 5;
        Assert.Equal(5, random.Range(5, 5));
        Assert.Equal(5, random.Seed);
        // With the bounds reversed the first is still included and the second left out, so 10 can
        // come up but 5 cannot.
        Assert.All(Enumerable.Range(0, 100), _ => Assert.InRange(random.Range(10, 5), 6, 10));
        Assert.All(Enumerable.Range(0, 100), _ => Assert.InRange(random.Range(int.MinValue, int.MaxValue), int.MinValue, int.MaxValue - 1));
    }

    [Fact]
    public void AWholeNumberOfARangeLeavesTheUpperEndOut() =>
        Assert.Equal([1, 2], Enumerable.Range(0, 100).Select(_ => new Utils.Range { Min = 1.9f, Max = 3.9f }.RandomInt).Distinct().Order());
}
