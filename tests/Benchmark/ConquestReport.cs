/*
 * Plays conquests between bots and condenses each into a list of moments, one for each second,
 * from which the table of a map is calculated. Run spreads the battles over the chosen maps and
 * plays four at a time; Play records the moments through a callback from the running match, and
 * Print evaluates them. Leads are always team A's points minus team B's, so the sign tells who is
 * ahead.
 */
using System.Globalization;
using Duskroll.Data;

namespace Duskroll.Benchmark;

/// <summary>Lets bots play conquests on room servers, and prints for each map how long the result stays open: run it after changing an
/// area, its surroundings, or the bots.</summary>
internal static class ConquestReport
{
    public const string Name = "conquest";

    /// <summary>Time before the end at which the lead is measured, in seconds.</summary>
    private const int LastPart = 45;

    private static readonly string[] _maps = ["Harvest Ridge", "Quarry Nine", "Saltmarsh Crossing", "Station Twelve", "Old Harbour"];

    /// <summary>Options: the number of battles (default 200) and names of maps. With "stray", one tank of team A hunts all over the map, as
    /// many players do.</summary>
    public static void Run(List<string> options)
    {
        var log = Console.Error;
        Console.SetError(TextWriter.Null);
        var count = options.Select(option => int.TryParse(option, out var number) ? number : 0).FirstOrDefault(number => number > 0, 200);
        // Without a known name among the options, all maps are played. Chosen ones keep the order
        // of the list above.
        var maps = _maps.Where(options.Contains).DefaultIfEmpty("").First().Length > 0 ? [.. _maps.Where(options.Contains)] : _maps;
        Console.WriteLine($"""
            {count} conquests. Open: {LastPart} s before the end the side behind could still win. Turned: it wasn't the side ahead at half time
            that won. Held: seconds in which somebody held the area. Area: the tanks in it, on average.
            {"",-20}{"open",6}{"turned",8}{"lead at half",14}{"lead at end",13}{"held",6}{"changes",9}{"area",6}{"A won",7}{"B won",7}
            """);
        using var host = new Host();
        Dictionary<string, PlayData> plays;
        // Keeps the first conquest found for each map, under the map's name, so the names in _maps
        // must match those in the game data.
        using (host.Enter())
            plays = host.Get<GameData>().Plays.Where(static play => play.Mode.GameMode == GameMode.Conquest)
                .DistinctBy(static play => play.MapSceneId).ToDictionary(static play => play.MapSceneData.Name);
        // Maps take turns and the seed rises after each round: with five maps, battle 7 is on the
        // third map with seed 2. So maps share the same seeds. Each result carries its map, since
        // parallel results may come in any order.
        var all = Enumerable.Range(0, count).AsParallel().WithDegreeOfParallelism(4)
            .Select(
                i => (Map: maps[i % maps.Length], Course: Play(
                    plays[maps[i % maps.Length]], (ulong)(i / maps.Length) + 1, options.Contains("stray")))).ToList();
        foreach (var map in maps)
            Print(map, [.. all.Where(battle => battle.Map == map).Select(battle => battle.Course)]);
        Print("all", [.. all.Select(battle => battle.Course)]);
        Console.SetError(log);
    }

    /// <summary>
    /// A battle is open if the lead 45 moments before the end is below 45, which treats one second
    /// as worth one point: 44 counts, 45 doesn't. A tie at half time or at the end is not turned.
    /// Changes count each step to, from or across a tie, so 3, 0, -2 makes two and 1, -1 makes one.
    /// Battles that end in a tie appear in neither of the last two columns.
    /// </summary>
    private static void Print(string name, List<List<Moment>> battles) => Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"""
        {name,-20}{Share(battles, b => Math.Abs(b[^LastPart].Lead) < LastPart),5:F0}%{Share(battles, b => b[b.Count / 2].Lead * b[^1].Lead < 0),7:F0}%{battles.Average(b => Math.Abs(b[b.Count / 2].Lead)),14:F0}{battles.Average(b => Math.Abs(b[^1].Lead)),13:F0}{battles.Average(b => b.Count(m => m.Holder != GameTeam.None)),6:F0}{battles.Average(b => b.Zip(b.Skip(1)).Count(m => m.First.Lead * m.Second.Lead <= 0 && m.First.Lead != m.Second.Lead)),9:F1}{battles.Average(b => b.Average(m => m.Inside)),6:F1}{battles.Count(b => b[^1].Lead > 0),7}{battles.Count(b => b[^1].Lead < 0),7}
        """));

    private static float Share(List<List<Moment>> battles, Func<List<Moment>, bool> isSo) => battles.Count(isSo) * 100f / battles.Count;

    /// <summary>Plays a battle and returns its state in each second.</summary>
    private static List<Moment> Play(PlayData play, ulong seed, bool isStray)
    {
        var (course, second) = (new List<Moment>(), 0);
        RoomBattle.Play(play, [RoomBattle.Newcomer], seed, isStray ? GameMode.DeathMatch : GameMode.Conquest, 2, (match, status) =>
        {
            // The callback may come several times in a second, but only the first call with a new
            // time is recorded. Time 0 is skipped, as second starts there.
            if (status.GameTime == second || match.ConquestController is not { } area)
                return;
            second = status.GameTime;
            var tanks = match.SpawnedOnServer.Values.Where(static client => client.IsValid).Select(static client => client.TankController!);
            // A team without an entry in the scores counts as 0.
            course.Add(new(
                match.TeamScores.GetValueOrDefault(GameTeam.A) - match.TeamScores.GetValueOrDefault(GameTeam.B),
                area.ScoringTeam, tanks.Count(area.IsInsideArea)));
        });
        return course;
    }

    private readonly record struct Moment(int Lead, GameTeam Holder, int Inside);
}
