/*
 * Plays a simulated player on an account server with an artificial clock and measures how many
 * battles pass between unlocks. Run chooses between two courses: a printed diary of one player
 * with a fixed number of battles a day, or a table that compares modes over silent simulations
 * running in parallel. Both create their report through Begin and walk it day by day, while the
 * player calls Note, which updates the counters that the walks read at the end. A report holds the
 * state of a single simulation, so each walk needs a new one.
 */
using System.Globalization;
using Duskroll.Data;
using Duskroll.LocalServer.Accounts;
using Duskroll.LocalServer.Content;

namespace Duskroll.Benchmark;

/// <summary>Simulates the career from a new player to the last tank on a real account server, without paying: wins half of the battles, and
/// spends silver on the next tank or on upgrades. Prints when each thing is unlocked, and long phases without progress.</summary>
internal sealed class CareerReport
{
    public const string Name = "career";

    private const int MostDays = 400;
    private const int LastTier = 10;

    /// <summary>A player of a single mode plays twice a day, in the afternoon and the next morning.</summary>
    private const double MinutesOfVisit = 15;
    private const double HoursUntilMorning = 16;

    private readonly ManualTime _time;
    private readonly SimulatedPlayer _player;
    private readonly TextWriter _out;
    /// <summary>
    /// Texts of what was unlocked so far, such as "level 4". A text counts as new only the first
    /// time it is added.
    /// </summary>
    private readonly HashSet<string> _known = [];
    private int _day = 1;
    /// <summary>
    /// Number of battles played when something new was last found. _lastStep is the same for steps,
    /// which include finds.
    /// </summary>
    private int _lastNew;
    private int _lastStep;
    private int _longestWithoutNew;
    private int _longestWithoutStep;
    private bool _isAtLastTier;

    private CareerReport(AccountServer server, ManualTime time, int seed, TextWriter output, IReadOnlyList<BattleSample> samples) =>
        (_time, _out, _player) = (time, output, new(server, time, seed) { Noticed = Note, Samples = samples });

    /// <summary>"career 9" plays nine battles a day. "career modes" plays each mode alone for half an hour a day up to the last tier, with
    /// the battles measured by "modes"; options are names of modes, and the number of simulations for each (default 1).</summary>
    public static void Run(List<string> options)
    {
        var log = Console.Error;
        Console.SetError(TextWriter.Null);
        // The largest number among the options wins and names count as 0, so "modes 3" gives 3.
        // The default 0 keeps Max from failing on an empty list.
        var number = options.Select(static option => int.TryParse(option, out var number) ? number : 0).DefaultIfEmpty(0).Max();
        if (options.Contains(ModeReport.Name))
            CompareModes(options, Math.Max(number, 1));
        else
            Begin(7, Console.Out, [], report => report.Walk(number > 0 ? number : 9));
        Console.SetError(log);
    }

    private static void CompareModes(List<string> options, int times)
    {
        var samples = BattleSample.ReadAll();
        // Keeps only modes with at least one measured battle; without any, just the heading is
        // printed.
        var modes = ModeReport.Choose(GameContent.Read(), options).FindAll(mode => samples.Exists(sample => sample.Mode == mode.Name));
        Console.WriteLine($"""
            Half an hour a day in two visits, {times} times, without check-in, events and the levels' gifts.
            New: a tank, rank, level, league, medal or skill.
            {"",-20}{"tier 10 on day",22}{"battle",8}{"a day",7}{"longest without anything new",30}
            """);
        // Seeds start from 0 for each mode, so all modes are compared on the same ones. AsOrdered
        // keeps the results in the order of the modes, which GroupBy then preserves for the table.
        var walks = modes.SelectMany(mode => Enumerable.Range(0, times).Select(seed => (Mode: mode, Seed: seed))).AsParallel().AsOrdered()
            .WithDegreeOfParallelism(3)
            // Each simulation needs samples of its own, since its player is stored there.
            .Select(
                walk => (walk.Mode, Course: Begin(walk.Seed, TextWriter.Null, BattleSample.ReadAll(), report => report.Walk(walk.Mode))))
                    .ToList();
        foreach (var mode in walks.GroupBy(static walk => walk.Mode, static walk => walk.Course))
        {
            var days = $"{mode.Average(static course => course.Day):F0} "
                + $"({mode.Min(static course => course.Day)} to {mode.Max(static course => course.Day)})";
            Console.WriteLine(string.Create(
                CultureInfo.InvariantCulture,
                $"{mode.Key.Name,-20}{days,22}{mode.Average(static course => course.Battle),8:F0}"
                + $"{mode.Average(static course => course.Battle / (float)course.Day),7:F1}"
                + $"{mode.Max(static course => course.WithoutNew),30}"));
        }
    }

    /// <summary>
    /// The report is created inside the callback because the server and its clock are handed out
    /// there. T lets each walk return its own kind of result.
    /// </summary>
    private static T Begin<T>(int seed, TextWriter output, IReadOnlyList<BattleSample> samples, Func<CareerReport, T> walk) =>
        SimulatedPlayer.OnServer((server, time) => walk(new CareerReport(server, time, seed, output, samples)));

    /// <summary>
    /// Ends on the day when the player has as many tanks as are sold for silver. The break leaves
    /// _day at that day; if it isn't reached, the loop ends with _day at 401.
    /// </summary>
    private int Walk(int perDay)
    {
        _out.WriteLine($"{perDay} battles a day\nday  battle  silver   gold");
        _player.Begin();
        for (_day = 1; _day <= MostDays; _day++)
        {
            // The day is measured from here, so any time that passes during Play is part of its 24
            // hours.
            var first = _time.GetUtcNow();
            _player.Play(perDay);
            WaitUntil(first.AddDays(1));
            if (_player.Ask(player => player.Tanks.Count == player.Data.Tanks.Count(tank => tank.BaseStoreInfo.SoftCurrency.HasValue)))
                break;
        }
        var missing = _player.Ask(
            player => string.Join(", ", player.Data.Tanks.Where(tank => !player.Owns(tank.UniqueId)).Select(tank => tank.Name)));
        _out.WriteLine(
            $"Day {_day}, battle {_player.Battles}. Without: {missing}. Longest without anything new: {_longestWithoutNew} battles; "
            + $"without any step: {_longestWithoutStep}.");
        return _day;
    }

    /// <summary>
    /// Note sets _isAtLastTier during a visit, but that day is still finished. The loop adds one
    /// before it tests the condition, so one is taken off again: a tank of tier 10 on day 30 leaves
    /// _day at 31 and returns 30. Without such a tank the result is 400.
    /// </summary>
    private (int Day, int Battle, int WithoutNew) Walk(ModeData mode)
    {
        _player.Begin();
        for (_day = 1; _day <= MostDays && !_isAtLastTier; _day++)
        {
            var first = _time.GetUtcNow();
            _player.Visit(mode, TimeSpan.FromMinutes(MinutesOfVisit));
            WaitUntil(first.AddHours(HoursUntilMorning));
            _player.Visit(mode, TimeSpan.FromMinutes(MinutesOfVisit));
            WaitUntil(first.AddDays(1));
        }
        return (_day - 1, _player.Battles, _longestWithoutNew);
    }

    private void WaitUntil(DateTimeOffset time) => _time.Advance((time - _time.GetUtcNow()).TotalSeconds);

    /// <summary>Records everything that is unlocked for the first time.</summary>
    private void Note(bool isStep)
    {
        // Each unlock becomes a text whose ends are tested below: the first word decides whether
        // it is printed, and "(tier 10)" marks the goal. Whoever changes the wording here must
        // change those tests too.
        var (now, silver, gold) = _player.Ask(player => (
            player.Tanks.Select(tank => $"tank {player.Data.Tanks[tank.tankId].Name} (tier {player.Data.Tanks[tank.tankId].Tier})")
                .Concat([$"rank {player.Rank.Name}", $"level {player.Level.Level}", $"league {player.League.Name}"])
                .Concat(player.Medals.Select(id => $"medal {player.Data.Medals.Get(id)?.Name}"))
                .Concat(player.Tanks.SelectMany(tank => tank.techUpgrades ?? []).Select(node => $"skill {node.upgradeId}")).ToList(),
            player.User.softCurrency, player.User.hardCurrency));
        // Add returns true only for unknown texts, so the filter also remembers them. ToList is
        // needed to run it just once: a second pass would find nothing new.
        var found = now.Where(_known.Add).ToList();
        foreach (var thing in found.Where(thing => thing.StartsWith("tank", StringComparison.Ordinal)
            || thing.StartsWith("rank", StringComparison.Ordinal) || thing.StartsWith("medal", StringComparison.Ordinal)))
            _out.WriteLine($"{_day,3}{_player.Battles,8}{silver,8}{gold,7}  {thing}");
        // The right side is evaluated before either field changes, so the gap uses the old
        // _lastNew: with finds at battles 40 and 52 it is 12. A gap is counted once a find ends
        // it.
        if (found.Count > 0)
            (_longestWithoutNew, _lastNew) = (Math.Max(_longestWithoutNew, _player.Battles - _lastNew), _player.Battles);
        // Comes after the update above, so that the gap which ended with this tank is included in
        // the printed number.
        if (!_isAtLastTier && found.Exists(static thing => thing.EndsWith($"(tier {LastTier})", StringComparison.Ordinal)))
        {
            _isAtLastTier = true;
            _out.WriteLine($"Until here at most {_longestWithoutNew} battles without anything new");
        }
        if (isStep || found.Count > 0)
            (_longestWithoutStep, _lastStep) = (Math.Max(_longestWithoutStep, _player.Battles - _lastStep), _player.Battles);
    }
}
