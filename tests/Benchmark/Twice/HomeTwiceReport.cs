namespace Duskroll.Benchmark.Twice;

/// <summary>Plays evenings in the menus, and compares the open game with one that was just started on the same account. What differs was
/// remembered for too long, or too short a time. Findings are printed with the seed that reproduces them.</summary>
internal static class HomeTwiceReport
{
    public static SeededRuns Runs { get; } = new("home-twice", Play);

    private static void Play(int seed, DateTime end, SortedDictionary<string, long> counts)
    {
        using var evening = new Evening(seed, end, counts);
        evening.Play();
    }
}
