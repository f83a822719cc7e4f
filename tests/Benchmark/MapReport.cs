/*
 * Plays seeded bot battles on the chosen maps and condenses them into one table row per map. Run
 * picks its options out of a list in any order, plays three battles at a time and hands the
 * results to Print. PrintHeat adds a plan of the hits when only some maps were chosen or "heat" is
 * given.
 */
using Duskroll.Battle.Sim.Bots;
using Duskroll.Tests.Battle;

namespace Duskroll.Benchmark;

/// <summary>Lets bots fight on each map, and prints their results and positions: run it after changing a map or the bots. A map's plan
/// shows the share of hits fired or taken in each square of 10 m, in tenths of the maximum.</summary>
internal static class MapReport
{
    public const string Name = "maps";

    private const int Square = 10;

    private static readonly string[] _tanks = ["Hawthorn", "Skimmer", "Bulwark"];

    /// <summary>Options: names of maps and of a difficulty, and the number of battles; by default 20 on all maps with hard bots.</summary>
    public static void Run(List<string> names)
    {
        var log = Console.Error;
        Console.SetError(TextWriter.Null);
        // Enum.TryParse also accepts numbers, so IsDefined keeps a battle count like 500 from
        // passing as a level. The nullable type tells "none given" from the level with value 0.
        var difficulty = names.Select(
            name => Enum.TryParse(name, out AIController.DifficultyLevel level) && Enum.IsDefined(level)
                ? level
                : default(AIController.DifficultyLevel?))
            .FirstOrDefault(level => level != null) ?? AIController.DifficultyLevel.Hard;
        string[] all = ["Harvest Ridge", "Quarry Nine", "Saltmarsh Crossing", "Station Twelve", "Old Harbour"];
        // Names that match no map are ignored; without any match, all maps are played.
        var maps = all.Where(map => names.Contains(map)).DefaultIfEmpty("").First().Length > 0 ? [.. all.Where(names.Contains)] : all;
        var play = names.Find(name => name.StartsWith("play=", StringComparison.Ordinal))?[5..] ?? "Offline Battle";
        var count = names.Select(name => int.TryParse(name, out var number) ? number : 0).FirstOrDefault(number => number > 0, 20);
        Console.WriteLine($"""
            {count} battles of 60 s on each map, eight {difficulty} bots. Seconds; shots to deaths are for each bot and battle.
            {"",-20}{"sight",7}{"hit",6}{"open",6}{"longest",9}{"rest",6}{"shots",7}{"hits",6}{"kills",7}{"deaths",8}{"A won",7}{"B won",7}
            """);
        foreach (var map in maps)
        {
            // The seed also picks the tank: 1 takes the Skimmer, 2 the Bulwark, 3 the Hawthorn,
            // and so on in turn.
            var battles = Enumerable.Range(1, count).AsParallel().AsOrdered().WithDegreeOfParallelism(3)
                .Select(seed => BotBattle.Play((ulong)seed, map, difficulty, play, _tanks[seed % 3])).ToList();
            Print(map, battles);
            if (maps.Length < all.Length || names.Contains("heat"))
                PrintHeat(battles);
        }
        Console.SetError(log);
    }

    private static void Print(string map, List<BotBattle> battles)
    {
        var drivers = battles.SelectMany(battle => battle.Drivers).ToList();
        // Seconds in the open per minute alive, over all bots together: 90 s of 450 s alive give
        // 12. Bots that lived longer weigh more.
        var open = drivers.Sum(d => d.InTheOpen) / drivers.Sum(d => d.Alive) * 60;
        // The hit rate is also taken from the totals, not averaged over bots. Draws count for
        // neither team, so the two last columns can add up to less than the number of battles.
        Console.WriteLine(string.Create(System.Globalization.CultureInfo.InvariantCulture, $"""
            {map,-20}{Middle(battles.Select(b => b.FirstSight)),7:F1}{Middle(battles.Select(b => b.FirstHit)),6:F1}{open,6:F1}{drivers.Max(d => d.LongestInTheOpen),9:F1}{drivers.Max(d => d.LongestRest),6:F1}{drivers.Average(d => d.Stats.Shots),7:F1}{drivers.Sum(d => d.Stats.Hits) * 100f / drivers.Sum(d => d.Stats.Shots),5:F0}%{drivers.Average(d => d.Stats.Kills),7:F2}{drivers.Average(d => d.Stats.Deaths),8:F2}{battles.Count(b => b.ScoreA > b.ScoreB),7}{battles.Count(b => b.ScoreB > b.ScoreA),7}
            """));
    }

    /// <summary>
    /// Takes the upper of two middle values, the eleventh of 20, and needs at least one.
    /// </summary>
    private static float Middle(IEnumerable<float> times)
    {
        var all = times.Order().ToList();
        return all[all.Count / 2];
    }

    private static void PrintHeat(List<BotBattle> battles)
    {
        var heat = new int[12, 12];
        foreach (var place in battles.SelectMany(battle => battle.Hits).SelectMany(hit => new[] { hit.From, hit.To }))
            heat[Line(place.Z), Line(place.X)]++;
        // This is 0 without hits, but then each square prints a dot and nothing is divided by it.
        // A square with few hits shows 0 instead.
        var most = heat.Cast<int>().Max();
        for (var row = 11; row >= 0; row--)
            Console.WriteLine(
                "    " + string.Join(" ", Enumerable.Range(0, 12).Select(x => heat[row, x] == 0 ? " ." : $"{heat[row, x] * 10 / most,2}")));

        // Square 6 begins at 0 m, and places beyond 60 m count in the outermost squares. Floor
        // puts -23 m in square 3 and keeps -5 m and 5 m apart, where a plain cast would merge
        // them.
        static int Line(float place) => Math.Clamp((int)MathF.Floor(place / Square) + 6, 0, 11);
    }
}
