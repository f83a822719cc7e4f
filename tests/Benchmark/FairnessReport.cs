using System.Globalization;
using System.Threading;
using Duskroll.Data;
using Duskroll.LocalServer.Content;

namespace Duskroll.Benchmark;

/// <summary>Lets equal bots fight by the hundred, and prints how often each side, start and tank wins, and what went wrong. Run "maps"
/// after changing a map, a mode or the bots, and both after changing a tank.</summary>
internal sealed class FairnessReport
{
    public const string Maps = "maps";
    public const string Tanks = "tanks";

    private const int Tiers = 10;

    /// <summary>Distance between the first seeds of two modes, maps or tiers: with the same seeds, they would share their luck.</summary>
    private const int SeedsApart = 100_000;

    /// <summary>Length of a square in the plan of hits, in metres.</summary>
    private const int Square = 10;

    /// <summary>Bounds of a tank's mean win rate in all modes, in percent.</summary>
    private const int LeastWins = 45;
    private const int MostWins = 55;

    private readonly GameData _data = GameContent.Read();
    private readonly SortedDictionary<(int Tier, string Name), TankRecord> _tanks = [];
    private readonly List<string> _faults = [];
    private int _cores = Environment.ProcessorCount;
    private int _firstSeed;

    /// <summary>Options of both: the number of battles (for each mode and map, default 100; for each tier, default 300), "cores=N", and
    /// "from=N" for the first seed, to play other battles than before or to repeat one with a fault. Of "maps": names of modes and maps,
    /// and "plan" for where hits were fired and taken. Of "tanks": tiers, "full" for fully upgraded tanks, and "below" for fights of each
    /// tier against the one below it.</summary>
    public static void Run(string name, List<string> options)
    {
        var log = Console.Error;
        Console.SetError(TextWriter.Null);
        var report = new FairnessReport();
        report._cores = TakeNumber(options, "cores=", report._cores);
        report._firstSeed = TakeNumber(options, "from=", 0);
        if (name == Maps)
            report.RunMaps(options);
        else
            report.RunTanks(options);
        if (report._faults.Count > 0)
            Console.WriteLine($"Faults in {report._faults.Count} battles:\n{string.Join('\n', report._faults.Take(50))}");
        Console.SetError(log);
    }

    private void RunMaps(List<string> options)
    {
        var hasPlan = options.Remove("plan");
        var count = options.Select(static option => int.TryParse(option, out var number) ? number : 0)
            .FirstOrDefault(static number => number > 0, 100);
        var maps = _data.Maps.Select(static map => ((DataRecord)map).Name).Where(options.Contains).ToList();
        Console.WriteLine($"""
            {count} battles of each mode on each map, half of the upgrades. Victories in percent, with their standard error: of team A, and
            of the tanks that began at each place. Turned: the team ahead at half time didn't win.
            {"",-40}{"A won",12}{"draws",7}{"turned",8}{"s",6}
            """);
        var modes = ModeReport.Choose(_data, options);
        foreach (var mode in modes)
        {
            foreach (var play in _data.Plays.Where(play => play.Mode == mode).DistinctBy(static play => play.MapSceneId)
                .Where(play => maps.Count == 0 || maps.Contains(((DataRecord)play.MapSceneData).Name)))
            {
                var first = _data.Plays.IndexOf(play) * SeedsApart;
                PrintMap(play, Fight(count, seed => EqualBattle.Play(
                    _data, play, 1 + (seed % Tiers), 1 + (seed % Tiers), 0.5f, first + seed)), hasPlan);
            }
        }
        PrintTankHeading();
        PrintTanks();
        PrintModes(modes.FindAll(mode => _tanks.Values.Any(record => record.Modes.ContainsKey(mode))));
    }

    private void RunTanks(List<string> options)
    {
        var (isFull, isBelow) = (options.Remove("full"), options.Remove("below"));
        var numbers = options.ConvertAll(static option => int.Parse(option, CultureInfo.InvariantCulture));
        var count = numbers.FirstOrDefault(300);
        var plays = _data.Plays.Where(play => play.Mode == _data.Plays[0].Mode).DistinctBy(static play => play.MapSceneId).ToList();
        Console.WriteLine($"{count} battles a tier on {plays.Count} maps, {(isFull ? "all upgrades" : "new tanks")}");
        if (!isBelow)
            PrintTankHeading();
        foreach (var tier in Enumerable.Range(1, Tiers)
            .Where(tier => numbers.Count > 1 ? numbers.Skip(1).Contains(tier) : tier > 1 || !isBelow))
        {
            var battles = Fight(count, seed => EqualBattle.Play(
                _data, plays[seed % plays.Count], tier, isBelow ? tier - 1 : tier, isFull ? 1 : 0, (tier * SeedsApart) + seed));
            if (isBelow)
                Console.WriteLine($"tier {tier} against {tier - 1}: {WinsOfA(battles)} %");
            else
                PrintTanks();
            _tanks.Clear();
        }
    }

    private List<EqualBattle> Fight(int count, Func<int, EqualBattle> play)
    {
        // A room reports from another thread, which must not wait until a battle ends.
        ThreadPool.SetMinThreads(4 * _cores, 4 * _cores);
        var battles = Enumerable.Range(_firstSeed, count).AsParallel().AsOrdered().WithDegreeOfParallelism(_cores)
            .WithMergeOptions(ParallelMergeOptions.NotBuffered).Select(play).ToList();
        foreach (var (i, battle) in battles.Index())
        {
            if (battle.Faults.Count > 0)
                _faults.Add($"{battle}, from={_firstSeed + i}: {string.Join("; ", battle.Faults)}");
            // Without teams, one tank of eight wins.
            foreach (var tank in battle.Drivers.Where(static driver => driver.Team != GameTeam.None)
                .GroupBy(static driver => driver.Tank))
            {
                if (!_tanks.TryGetValue((tank.Key.Tier, tank.Key.Name), out var record))
                    _tanks[(tank.Key.Tier, tank.Key.Name)] = record = new();
                record.Add(battle.Mode, [.. tank]);
            }
        }
        battles.RemoveAll(static battle => !battle.Drivers.Any());
        return battles;
    }

    private static WinRate WinsOfA(List<EqualBattle> battles)
    {
        var wins = new WinRate();
        foreach (var battle in battles)
            wins.Add(battle.WonByA);
        return wins;
    }

    private void PrintMap(PlayData play, List<EqualBattle> battles, bool hasPlan)
    {
        var isTeams = battles.Exists(static battle => battle.Drivers.Any(static driver => driver.Team != GameTeam.None));
        Console.WriteLine(string.Create(
            CultureInfo.InvariantCulture,
            $"{((DataRecord)play).Name,-40}{(isTeams ? WinsOfA(battles) : "–"),12}{Share(static battle => battle.WonByA == 0.5f),7}"
            + $"{Share(static battle => battle.IsTurned),8}"
            + $"{battles.Select(static battle => battle.Seconds).DefaultIfEmpty().Average(),6:F0}"));
        PrintStarts(battles);
        if (hasPlan)
            PrintPlan(battles);

        string Share(Func<EqualBattle, bool> isSo) => isTeams ? $"{battles.Count(isSo) * 100 / battles.Count}%" : "–";
    }

    private static void PrintStarts(List<EqualBattle> battles)
    {
        var starts = new SortedDictionary<(GameTeam Team, int X, int Z), WinRate>();
        foreach (var start in battles.SelectMany(battle => battle.Drivers.GroupBy(
            static driver => (driver.Team, (int)MathF.Round(driver.Start.X), (int)MathF.Round(driver.Start.Z)))))
        {
            if (!starts.TryGetValue(start.Key, out var wins))
                starts[start.Key] = wins = new();
            wins.Add([.. start.Select(static driver => driver.Won)]);
        }
        foreach (var team in starts.GroupBy(static start => start.Key.Team))
            Console.WriteLine($"    {string.Join("   ", team.Select(static start => $"({start.Key.X}, {start.Key.Z}) {start.Value}"))}");
    }

    /// <summary>Prints the share of hits fired or taken in each square, in tenths of the maximum; north is up.</summary>
    private static void PrintPlan(List<EqualBattle> battles)
    {
        var plan = new int[12, 12];
        foreach (var place in battles.SelectMany(static battle => battle.Hits).SelectMany(static hit => new[] { hit.From, hit.To }))
            plan[Line(place.Z), Line(place.X)]++;
        var most = plan.Cast<int>().Max();
        for (var row = 11; row >= 0; row--)
            Console.WriteLine(
                "    " + string.Join(" ", Enumerable.Range(0, 12).Select(x => plan[row, x] == 0 ? " ." : $"{plan[row, x] * 10 / most,2}")));

        static int Line(float place) => Math.Clamp((int)MathF.Floor(place / Square) + 6, 0, 11);
    }

    private static void PrintTankHeading() => Console.WriteLine($"""
        Averages of each tank. Shots: for each kill. m: distance of its hits. km: driven.
        {"",-20}{"drives",7}{"won",12}{"kills",7}{"lost",7}{"shots",7}{"m",5}{"km",6}
        """);

    private void PrintTanks()
    {
        foreach (var ((tier, tank), record) in _tanks)
            Console.WriteLine($"{tier,2} {tank,-17}{record}");
    }

    /// <summary>Prints each tank's win rate in each of these modes, and their mean.</summary>
    private void PrintModes(List<ModeData> modes)
    {
        if (modes.Count < 2)
            return;
        Console.WriteLine($"""
            Victories of each tank by mode, and their mean, marked with < when it isn't within {LeastWins} to {MostWins} %.
            {"",-20}{string.Concat(modes.Select(static mode => $"{mode.Name,18}"))}{"mean",12}
            """);
        foreach (var ((tier, tank), record) in _tanks)
        {
            var mean = WinRate.Mean([.. record.Modes.Values]);
            var mark = mean.Value * 100 is < LeastWins or > MostWins ? " <" : "";
            Console.WriteLine(
                $"{tier,2} {tank,-17}{string.Concat(modes.Select(mode => $"{record.Modes.GetValueOrDefault(mode),18}"))}"
                + $"{WinRate.Format(mean),12}{mark}");
        }
    }

    private static int TakeNumber(List<string> options, string name, int fallback)
    {
        var option = options.Find(option => option.StartsWith(name, StringComparison.Ordinal));
        if (option == null)
            return fallback;
        options.Remove(option);
        return int.Parse(option[name.Length..], CultureInfo.InvariantCulture);
    }

    /// <summary>Sums of all drives in a tank.</summary>
    private sealed class TankRecord
    {
        private readonly WinRate _wins = new();
        private int _kills;
        private int _deaths;
        private int _shots;
        private int _hits;
        private float _reach;
        private float _metres;

        public Dictionary<ModeData, WinRate> Modes { get; } = [];

        /// <summary>Adds the tanks of this kind in one battle.</summary>
        public void Add(ModeData mode, List<EqualBattle.Driver> drivers)
        {
            var results = drivers.ConvertAll(static driver => driver.Won);
            _wins.Add(results);
            if (!Modes.TryGetValue(mode, out var wins))
                Modes[mode] = wins = new();
            wins.Add(results);
            foreach (var stats in drivers.Select(static driver => driver.Stats!))
            {
                (_kills, _deaths, _shots, _hits) = (_kills + stats.Kills, _deaths + stats.Deaths, _shots + stats.Shots, _hits + stats.Hits);
                _reach += stats.ConsumedAmmo.Values.Sum(static ammo => ammo.Distance);
                _metres += stats.DistanceDriven;
            }
        }

        public override string ToString() => string.Create(
            CultureInfo.InvariantCulture,
            $"{_wins.Count,7}{_wins,12}{(float)_kills / _wins.Count,7:F2}{(float)_deaths / _wins.Count,7:F2}"
            + $"{(float)_shots / Math.Max(1, _kills),7:F1}{_reach / Math.Max(1, _hits),5:F0}{_metres / _wins.Count / 1000,6:F2}");
    }
}
