/*
 * Runs seeded bot battles tier by tier and adds up how each tank fared. Run reads the options, and
 * the first Play spreads a tier's battles over parallel workers and prints when they are done. The
 * second Play fights one battle: it equips each driver with a drawn tank, follows it with a Way,
 * and finally adds the outcome to that tank's Record. The records are shared by the workers, so
 * they are changed only under a lock.
 */
using System.Globalization;
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.Bots;
using Duskroll.Data;
using Duskroll.Battle.Net;
using Duskroll.Tests.Battle;

namespace Duskroll.Benchmark;

/// <summary>Lets bots fight with the three tanks of each tier, drawn for each battle, and prints their results: run it after changing a
/// tank. All three should win about equally often, each in its own way.</summary>
internal sealed class TankReport
{
    public const string Name = "tanks";

    /// <summary>
    /// The battle's number picks the map in turn, so 60 battles give 12 on each.
    /// </summary>
    private static readonly string[] _maps = ["Harvest Ridge", "Quarry Nine", "Saltmarsh Crossing", "Station Twelve", "Old Harbour"];

    /// <summary>
    /// Also serves as the lock for the sum of wins.
    /// </summary>
    private readonly Dictionary<(int Tier, string Name), Record> _records = [];
    private bool _isFull;
    private bool _isBelow;

    /// <summary>Options: the number of battles for each tier (default 60), the tiers to test, "full" for fully upgraded tanks, and "below"
    /// for fights of each tier against the one below it.</summary>
    public static void Run(List<string> options)
    {
        var log = Console.Error;
        Console.SetError(TextWriter.Null);
        // The words have to be removed first, since all that is left is parsed as numbers. "full
        // 30 4 5" means 30 battles for each of tiers 4 and 5 with all upgrades.
        var report = new TankReport { _isFull = options.Remove("full"), _isBelow = options.Remove("below") };
        var numbers = options.ConvertAll(static option => int.Parse(option, CultureInfo.InvariantCulture));
        report.Play(numbers.FirstOrDefault(60), [.. numbers.Skip(1)]);
        Console.SetError(log);
    }

    private void Play(int battles, List<int> only)
    {
        // The widths match the rows: 20 for tier, space and name, then those in Record.ToString,
        // where a percent sign takes one place.
        Console.WriteLine(
            $"{battles} battles a tier, {(_isFull ? "all upgrades" : "new tanks")}\n{"",-20}{"drives",7}{"won",6}{"kills",7}{"lost",7}{"shots",7}{"m",5}{"km",6}{"first",7}");
        // Without named tiers, "below" starts at 2, as tier 1 has none beneath it.
        foreach (var tier in Enumerable.Range(1, 10).Where(tier => only.Count > 0 ? only.Contains(tier) : tier > 1 || !_isBelow))
        {
            var wins = 0f;
            // ForAll returns only when all battles are over, so the sums can be read below without
            // the lock.
            Enumerable.Range(0, battles).AsParallel().WithDegreeOfParallelism(4).ForAll(seed =>
            {
                var won = Play(tier, seed);
                lock (_records)
                    wins += won;
            });
            if (_isBelow)
                Console.WriteLine(
                    string.Create(CultureInfo.InvariantCulture, $"tier {tier} against {tier - 1}: {wins * 100 / battles:F0}%"));
            foreach (var ((_, tank), record) in _records.Where(record => !_isBelow && record.Key.Tier == tier)
                .OrderBy(static record => record.Key.Name))
                Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{tier,2} {tank,-17}{record}"));
        }
    }

    /// <summary>Plays a battle. Returns 1 if the first team won, 0.5 for a draw, 0 if it lost.</summary>
    private float Play(int tier, int seed)
    {
        var drives = new List<(BotBattle.Driver Driver, TankData Tank, Way Way)>();
        // Tier 3 and number 7 give seed 300008 and the third map. The tiers' seeds stay apart up
        // to 100,000 battles.
        var battle = BotBattle.Play((ulong)((tier * 100_000) + seed + 1), _maps[seed % _maps.Length], AIController.DifficultyLevel.Hard,
            begins: begun =>
        {
            var random = new Random((tier * 100_000) + seed);
            foreach (var driver in begun.Drivers)
            {
                // With "below", team B gets the lower tier, so the returned result is that of the
                // higher one.
                var own = _isBelow && driver.Tank.Team == GameTeam.B ? tier - 1 : tier;
                var all = GameData.Current.Tanks.Where(tank => tank.Tier == own).ToList();
                var way = new Way(driver.Tank.Object.Position);
                drives.Add((driver, all[random.Next(all.Count)], way));
                Equip(driver, drives[^1].Tank);
                driver.Acts = () => way.Go(driver.Tank.Object.Position);
                // The event belongs to the tank that is hit, but the distance is noted for the
                // attacker. When no drive has this attacker, Find returns a default tuple whose
                // Way is null, and nothing is noted.
                driver.Tank.EventShotReceived +=
                    (attacker, _) => drives.Find(drive => drive.Driver.Tank == attacker).Way?.Hits.Add(
                        Vector3.Distance(attacker.Object.Position, driver.Tank.Object.Position));
            }
        });
        // Drivers who tie for the most kills all count as first, so the shares of a battle can add
        // up to more than one.
        var most = drives.Max(drive => drive.Driver.Stats.Kills);
        var lead = MathF.Sign(battle.ScoreA - battle.ScoreB);
        lock (_records)
        {
            foreach (var (driver, tank, way) in drives)
            {
                if (!_records.TryGetValue((tank.Tier, tank.Name), out var record))
                    _records[(tank.Tier, tank.Name)] = record = new();
                // Turns the lead of 1, 0 or -1 into 1, 0.5 or 0 as seen from the driver's team.
                record.Add(driver.Stats, (1 + (driver.Tank.Team == GameTeam.A ? lead : -lead)) / 2f, way, driver.Stats.Kills == most);
            }
        }
        return (1 + lead) / 2f;
    }

    /// <summary>
    /// Sets the levels before the item goes into the tank, and resets the tank afterwards. The loop
    /// runs over a copy because it writes to the collection. The profile's deck and ammo are
    /// cleared, so they don't blur the comparison of tanks.
    /// </summary>
    private void Equip(BotBattle.Driver driver, TankData data)
    {
        var item = data.CreateItem();
        foreach (var (part, _) in item.PartsUpgrades.ToList())
            item.PartsUpgrades[part] = _isFull ? item.PartsUpgrades.GetMaxLevel(part) : 0;
        driver.Tank.Tank = item;
        driver.Tank.Reset();
        driver.Tank.UserProfile!.Profile.BattleDeck = null;
        driver.Tank.UserProfile.Profile.EquippedAmmoDatas = null;
    }

    /// <summary>Measures a tank's distance driven, and its position when it hits.</summary>
    private sealed class Way(Vector3 start)
    {
        /// <summary>Maximum distance in one step; a longer one is a respawn.</summary>
        private const float LongestStep = 3;

        private Vector3 _place = start;

        public float Metres { get; private set; }

        public List<float> Hits { get; } = [];

        public void Go(Vector3 place)
        {
            var step = Vector3.Distance(place, _place);
            // A respawn adds nothing, but its place is still stored, so the next step is measured
            // from there.
            Metres += step < LongestStep ? step : 0;
            _place = place;
        }
    }

    /// <summary>
    /// Sums of one tank over all its drives. It is created just before its first Add, so the
    /// divisions by the number of drives never meet zero.
    /// </summary>
    private sealed class Record
    {
        private readonly List<float> _hits = [];
        private int _drives;
        private int _kills;
        private int _deaths;
        private int _shots;
        private int _first;
        private float _won;
        private float _metres;

        public void Add(BattleStats stats, float won, Way way, bool isFirst)
        {
            _drives++;
            (_kills, _deaths, _shots) = (_kills + stats.Kills, _deaths + stats.Deaths, _shots + stats.Shots);
            (_won, _metres, _first) = (_won + won, _metres + way.Metres, _first + (isFirst ? 1 : 0));
            _hits.AddRange(way.Hits);
        }

        public override string ToString()
        {
            // Sorted to take the middle hit distance: of 20, 40, 60 and 90 it is 60, and without
            // hits 0. Shots are divided by kills, or by 1 if there are none. The share of first
            // places is an integer division, so 2 of 3 shows 66%.
            _hits.Sort();
            return string.Create(CultureInfo.InvariantCulture,
                $"{_drives,7}{_won * 100 / _drives,5:F0}%{(float)_kills / _drives,7:F2}{(float)_deaths / _drives,7:F2}{(float)_shots / Math.Max(1, _kills),7:F1}{_hits.ElementAtOrDefault(_hits.Count / 2),5:F0}{_metres / _drives / 1000,6:F2}{_first * 100 / _drives,6}%");
        }
    }
}
