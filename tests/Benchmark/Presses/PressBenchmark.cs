namespace Duskroll.Benchmark.Presses;

/// <summary>Monkey test: simulated players press random controls in the whole game. Findings are printed with the seed that reproduces
/// them.</summary>
internal static class PressBenchmark
{
    public static SeededRuns Runs { get; } = new("presses", Press);

    private static void Press(int seed, DateTime end, SortedDictionary<string, long> counts)
    {
        using var player = new Presser(seed, end, counts);
        player.Play();
    }
}
