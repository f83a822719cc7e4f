/*
 * Estimates what an average player earns in a mode from seeded battles of eight players at four
 * tiers. Run replaces the stored samples of the chosen modes with new ones from Play, several
 * battles at a time, and writes the whole list back. Print then averages a mode's samples into one
 * table row. Modes that weren't replayed are printed from their stored samples, so a limited run
 * still shows them.
 */
using System.Globalization;
using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.LocalServer.Content;
using Duskroll.Players.Records;

namespace Duskroll.Benchmark;

/// <summary>Plays each mode on room servers with eight equal players, and prints a player's average rewards: run it after changing a mode's
/// duration, fuel or scores, or the tanks. Then run "career modes", which uses the results.</summary>
internal static class ModeReport
{
    public const string Name = "modes";

    /// <summary>Seconds between two battles.</summary>
    public const float SecondsBetween = 20;

    private const int Players = 8;

    /// <summary>
    /// Must stay ascending: the header prints the tiers in this order, while Print sorts its scores
    /// by tier, and the two have to line up.
    /// </summary>
    private static readonly int[] _tiers = [1, 4, 7, 10];

    /// <summary>Returns the named modes, or all that players can choose.</summary>
    public static List<ModeData> Choose(GameData data, List<string> names)
    {
        // Options arrive here unfiltered, so a battle count such as "40" is among the names and
        // simply matches no mode. Without any match, the full list is returned.
        var modes = RoomBattle.Newcomer.playModes!.ConvertAll(play => data.Modes[play.modeId!.Value]);
        return modes.Exists(mode => names.Contains(mode.Name)) ? modes.FindAll(mode => names.Contains(mode.Name)) : modes;
    }

    /// <summary>Options: the number of battles for each mode and tier (default 20; 0 only prints the stored results), and names of modes to
    /// limit new battles to.</summary>
    public static void Run(List<string> options)
    {
        var log = Console.Error;
        Console.SetError(TextWriter.Null);
        var data = GameContent.Read();
        // Words become -1 and are skipped like negative numbers, so a mode's name alone leaves the
        // default of 20.
        var count = options.Select(static option => int.TryParse(option, out var number) ? number : -1)
            .FirstOrDefault(static number => number >= 0, 20);
        var modes = Choose(data, options);
        var battles = BattleSample.ReadAll();
        if (count > 0)
        {
            battles.RemoveAll(battle => modes.Exists(mode => mode.Name == battle.Mode));
            battles.AddRange(modes.SelectMany(
                mode => _tiers.SelectMany(tier => Enumerable.Range(0, count).Select(seed => (Mode: mode, Tier: tier, Seed: seed))))
                .AsParallel().WithDegreeOfParallelism(3).Select(battle => Play(data, battle.Mode, battle.Tier, battle.Seed)));
            BattleSample.WriteAll(battles);
        }
        // The price of a battle depends on the current host.
        using var host = new Host();
        using var _ = host.Enter();
        Console.WriteLine($"""
            Eight equal players, half of their upgrades. Life: seconds until one's last end.
            Pay: in won battles, and for each minute, with {SecondsBetween} s between two battles.
            {"",-20}{"battles",8}{"seconds",8}{"life",6}{"fuel",5}{"won",6}{"kills",7}{"lost",6}{"hits",6}{"packs",6}{"pay",6}{"/min",6}   score in a tank of tier {string.Join(", ", _tiers)}; of winners
            """);
        foreach (var mode in Choose(data, []))
            Print(mode, battles.FindAll(battle => battle.Mode == mode.Name));
        Console.SetError(log);
    }

    private static void Print(ModeData mode, List<BattleSample> battles)
    {
        // Average throws on an empty sequence, so a mode without samples gets no row.
        if (battles.Count == 0)
            return;
        var own = battles.SelectMany(
            static battle => battle.Report.Players.Select(player => (battle.Tier, Info: (MatchEndUserInfo)player.Info))).ToList();
        var seconds = battles.Average(static battle => battle.Seconds);
        // With a win worth 1 and a loss 0.5, the mean pay is won + (1 - won) / 2, or (1 + won) /
        // 2: a win rate of 0.5 gives 0.75.
        var won = own.Average(static player => player.Info.Victory ? 1f : 0);
        // The losing team gets half.
        var pay = (1 + won) / 2;
        // The pause counts as time: in battles of 180 s, a pay of 0.75 makes 0.75 * 60 / 200 =
        // 0.225 a minute.
        Console.WriteLine(string.Create(
            CultureInfo.InvariantCulture,
            $"{mode.Name,-20}{battles.Count,8}{seconds,8:F0}{battles.Average(static battle => battle.Life),6:F0}{mode.EnergyCost,5}"
            + $"{won * 100,5:F0}%{own.Average(static player => player.Info.Kills),7:F2}"
            + $"{own.Average(static player => player.Info.Deaths),6:F2}"
            + $"{own.Average(static player => player.Info.ShotsHit),6:F1}{own.Average(static player => player.Info.DropsTotal),6:F1}"
            + $"{pay,6:F2}{pay * 60 / (seconds + SecondsBetween),6:F2}   "
            + $"{ScoresOf(_ => true)}; {ScoresOf(static player => player.Victory)}"));

        // Groups exist only for tiers with a matching player, so Average gets no empty sequence
        // here; a tier without one is left out of the list.
        string ScoresOf(Func<MatchEndUserInfo, bool> which) => string.Join(", ",
            own.Where(player => which(player.Info)).GroupBy(static player => player.Tier)
            .OrderBy(static tier => tier.Key)
                .Select(static tier => tier.Average(static player => player.Info.KillsScore).ToString("F0", CultureInfo.InvariantCulture)));
    }

    private static BattleSample Play(GameData data, ModeData mode, int tier, int seed)
    {
        // Makes the choice of tanks repeatable: tier 4 with seed 7 gives 400007. The mode isn't
        // part of the number, so the same tier and seed pick the same tanks in every mode.
        var (random, seconds, life) = (new Random((tier * 100_000) + seed), 0f, 0f);
        var tanks = data.Tanks.Where(tank => tank.Tier == tier).ToList();
        var plays = data.Plays.Where(play => play.Mode == mode).DistinctBy(static play => play.MapSceneId).ToList();
        var players = Enumerable.Range(0, Players).Select(_ => RoomBattle.Equip(tanks[random.Next(tanks.Count)], 0.5f)).ToList();
        var report = RoomBattle.Play(plays[seed % plays.Count], players, (ulong)((tier * 100_000) + seed + 1),
            mode.GameMode, 1, (match, _) =>
        {
            // With six of eight players alive, a call adds the full step to seconds but three
            // quarters of it to life, which so becomes the mean time alive. Without a
            // StatsController, all count as alive.
            seconds += Clock.PhysicsDelta;
            life += Clock.PhysicsDelta * (match.StatsController?.PlayerList.Count(static player => player.IsAlive) ?? Players) / Players;
        });
        return new(mode.Name, tier, seconds, life, report);
    }
}
