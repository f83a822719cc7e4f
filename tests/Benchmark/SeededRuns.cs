using System.Collections.Concurrent;
using System.Diagnostics;
using System.Globalization;
using System.Threading.Tasks;

namespace Duskroll.Benchmark;

/// <summary>Repeats a randomised run with ever new seeds in several processes, and prints what they find with the seed that reproduces it.
/// "NAME 60 4" runs four processes for an hour; "NAME 5 1 17" one with seed 17 for five minutes.</summary>
internal sealed class SeededRuns(string name, SeededRuns.Run run)
{
    /// <summary>Argument with which a run's own process is started.</summary>
    private readonly string _child = name + "-run";

    /// <summary>Runs once with a seed until its end, or until a time in UTC. Prints findings, and adds to the counts, which are summed
    /// up.</summary>
    public delegate void Run(int seed, DateTime end, SortedDictionary<string, long> counts);

    /// <summary>Returns false when the arguments name something else.</summary>
    public bool Start(List<string> names)
    {
        if (names.Remove(_child))
        {
            RunHere(Read(names, 0), Read(names, 1), Read(names, 2));
            return true;
        }
        if (!names.Remove(name))
            return false;
        var (minutes, processes) = (Math.Max(1, Read(names, 0)), Math.Max(1, Read(names, 1)));
        var seed = names.Count > 2 ? Read(names, 2) : Random.Shared.Next(1_000_000) * processes;
        var sums = new ConcurrentDictionary<string, long>();
        Parallel.For(0, processes, new() { MaxDegreeOfParallelism = processes }, i => Follow(minutes, seed + i, processes, sums));
        Console.WriteLine(string.Join(", ", sums.OrderBy(static sum => sum.Key).Select(static sum => $"{sum.Value:N0} {sum.Key}")));
        return true;
    }

    private static int Read(List<string> names, int at) => names.Count > at ? int.Parse(names[at], CultureInfo.InvariantCulture) : 0;

    private void Follow(int minutes, int seed, int step, ConcurrentDictionary<string, long> sums)
    {
        var end = DateTime.UtcNow.AddMinutes(minutes);
        while (DateTime.UtcNow < end)
        {
            var seconds = (int)Math.Ceiling((end - DateTime.UtcNow).TotalSeconds);
            string[] arguments = [typeof(SeededRuns).Assembly.Location, _child, $"{seed}", $"{step}", $"{seconds}"];
            using var process = Process.Start(new ProcessStartInfo("dotnet", arguments)
            {
                RedirectStandardInput = true, RedirectStandardOutput = true,
            })!;
            while (process.StandardOutput.ReadLine() is { } line)
            {
                if (line.Split('\t') is [var count, var what])
                    sums.AddOrUpdate(what, long.Parse(count, CultureInfo.InvariantCulture),
                        (_, sum) => sum + long.Parse(count, CultureInfo.InvariantCulture));
                else
                    Console.WriteLine(line);
                if (line.StartsWith("seed ", StringComparison.Ordinal))
                    seed = int.Parse(line.Split(' ', ':')[1], CultureInfo.InvariantCulture) + step;
            }
            process.WaitForExit();
            if (process.ExitCode != 0)
                Console.WriteLine($"A run ended with {process.ExitCode}");
        }
    }

    private void RunHere(int seed, int step, int seconds)
    {
        Scratch.EndWithParent();
        Console.SetError(TextWriter.Null);
        for (var end = DateTime.UtcNow.AddSeconds(seconds); DateTime.UtcNow < end; seed += step)
        {
            Console.WriteLine($"seed {seed}:");
            var counts = new SortedDictionary<string, long>();
            run(seed, end, counts);
            foreach (var (what, count) in counts)
                Console.WriteLine($"{count}\t{what}");
        }
    }
}
