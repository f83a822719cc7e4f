using System.Collections.Concurrent;
using System.Diagnostics;
using System.Globalization;
using System.Threading.Tasks;

namespace Duskroll.Benchmark.Presses;

/// <summary>Monkey test: simulated players press random controls in the whole game. Findings are printed with the seed that reproduces
/// them.</summary>
internal static class PressBenchmark
{
    public const string Name = "presses";

    /// <summary>Argument with which a player's own process is started.</summary>
    private const string Pressing = "presses-player";

    /// <summary>"presses 60 4" simulates four players for an hour; "presses 5 1 17" one player with seed 17 for five minutes.</summary>
    public static void Run(List<string> names)
    {
        if (names.Remove(Pressing))
        {
            Press(Read(names, 0), Read(names, 1), Read(names, 2));
            return;
        }
        var (minutes, players) = (Math.Max(1, Read(names, 0)), Math.Max(1, Read(names, 1)));
        var seed = names.Count > 2 ? Read(names, 2) : Random.Shared.Next(1_000_000) * players;
        var sums = new ConcurrentDictionary<string, long>();
        Parallel.For(0, players, new() { MaxDegreeOfParallelism = players }, player => Follow(minutes, seed + player, players, sums));
        Console.WriteLine(string.Join(", ", sums.OrderBy(static sum => sum.Key).Select(static sum => $"{sum.Value:N0} {sum.Key}")));
    }

    public static bool IsAsked(List<string> names) => names.Remove(Name) || names.Contains(Pressing);

    private static int Read(List<string> names, int at) => names.Count > at ? int.Parse(names[at], CultureInfo.InvariantCulture) : 0;

    private static void Follow(int minutes, int seed, int step, ConcurrentDictionary<string, long> sums)
    {
        var end = DateTime.UtcNow.AddMinutes(minutes);
        while (DateTime.UtcNow < end)
        {
            using var player = Process.Start(new ProcessStartInfo("dotnet",
            [
                typeof(PressBenchmark).Assembly.Location, Pressing, $"{seed}", $"{step}",
                $"{(int)Math.Ceiling((end - DateTime.UtcNow).TotalSeconds)}",
            ]) { RedirectStandardInput = true, RedirectStandardOutput = true })!;
            while (player.StandardOutput.ReadLine() is { } line)
            {
                if (line.Split('\t') is [var count, var what])
                    sums.AddOrUpdate(what, long.Parse(count, CultureInfo.InvariantCulture), (_, sum) => sum + long.Parse(count, CultureInfo.InvariantCulture));
                else
                    Console.WriteLine(line);
                if (line.StartsWith("seed ", StringComparison.Ordinal))
                    seed = int.Parse(line.Split(' ', ':')[1], CultureInfo.InvariantCulture) + step;
            }
            player.WaitForExit();
            if (player.ExitCode != 0)
                Console.WriteLine($"A player's game ended with {player.ExitCode}");
        }
    }

    private static void Press(int seed, int step, int seconds)
    {
        Scratch.EndWithParent();
        Console.SetError(TextWriter.Null);
        for (var end = DateTime.UtcNow.AddSeconds(seconds); DateTime.UtcNow < end; seed += step)
        {
            Console.WriteLine($"seed {seed}:");
            using var player = new Presser(seed, end);
            player.Play();
            foreach (var (what, count) in player.Counts)
                Console.WriteLine($"{count}\t{what}");
        }
    }
}
