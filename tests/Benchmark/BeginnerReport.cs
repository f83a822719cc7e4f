/*
 * Estimates how hard the game is for newcomers by simulating whole careers and averaging their
 * battles. For each chosen mode, Run starts one Live per skill and person, several in parallel,
 * and hands the results to Print. Live sets up a player and calls Fight until enough battles in
 * the wanted mode are collected. Fight takes a seat on the account server, plays the battle in a
 * room, and reports the result back, so progress carries over to the next one. Account server and
 * battles share a manual clock, which only moves when the code advances it.
 */
using System.Globalization;
using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.LocalServer.Accounts;
using Duskroll.LocalServer.Content;

namespace Duskroll.Benchmark;

/// <summary>Plays the first battles of people of different skill, alone among bots, on a real account server and room servers. Prints how
/// often they win: run it after changing the bots, the help for newcomers, or the first tanks.</summary>
internal static class BeginnerReport
{
    public const string Name = "beginners";

    /// <summary>Options: the number of people of each skill (default 20) and of their battles in each mode (default 10), and names of modes
    /// and skills. They play Team Battle until a mode is unlocked.</summary>
    public static void Run(List<string> options)
    {
        var log = Console.Error;
        Console.SetError(TextWriter.Null);
        // The first positive number is people, the second battles: "30" alone means 30 people with
        // 10 battles each, so changing only the battles takes both numbers. Names and zeros drop
        // out here.
        var numbers = options.Select(static option => int.TryParse(option, out var number) ? number : 0).Where(static number => number > 0)
            .ToList();
        var (people, battles) = (numbers.FirstOrDefault(20), numbers.Skip(1).FirstOrDefault(10));
        var skills = Skill.All.Where(skill => options.Contains(skill.Name)).ToList();
        if (skills.Count == 0)
            skills = [.. Skill.All];
        Console.WriteLine($"""
            {people} people of each skill, {battles} battles each. Won: with its standard error. Row: most defeats in a row, on average.
            Upper half: of all places.
            {"",-20}{"",-14}{"tier",5}{"battles",9}{"won",13}{"row",6}{"upper half",12}{"kills",7}{"lost",6}{"hits",6}
            """);
        foreach (var mode in ModeReport.Choose(GameContent.Read(), options))
        {
            // Every skill gets the same seeds, 0 to people - 1, so that skills are compared under
            // like conditions. Results can arrive in any order, which is why they are picked out
            // by skill below.
            var lives = Enumerable.Range(0, people).SelectMany(seed => skills.Select(skill => (Skill: skill, Seed: seed))).AsParallel()
                .WithDegreeOfParallelism(3).Select(one => (one.Skill, Battles: Live(one.Skill, mode.Name, one.Seed, battles))).ToList();
            foreach (var skill in skills)
                Print(mode, skill, lives.FindAll(life => life.Skill == skill).ConvertAll(static life => life.Battles));
        }
        Console.SetError(log);
    }

    private static void Print(ModeData mode, Skill skill, List<List<Fought>> lives)
    {
        var all = lives.SelectMany(static life => life).ToList();
        Print("all", all);
        foreach (var tier in all.GroupBy(static battle => battle.Tier).OrderBy(static tier => tier.Key))
            Print(tier.Key.ToString(CultureInfo.InvariantCulture), [.. tier]);

        void Print(string tier, List<Fought> battles)
        {
            var won = battles.Average(static battle => battle.Own.Victory ? 1f : 0);
            // Standard error of a proportion: 100 wins in 200 battles give sqrt(0.5 * 0.5 / 200),
            // printed as 50% ± 3.5. With only wins or only defeats it is 0.
            var error = MathF.Sqrt(won * (1 - won) / battles.Count);
            // Streaks need whole lives in order, which a single tier would tear apart. This
            // compares references, so a tier's line stays blank even if it holds all battles.
            var row = battles == all ? lives.Average(CountDefeatsInRow).ToString("F1", CultureInfo.InvariantCulture) : "";
            // Shots are summed before dividing, so battles with many shots weigh more. The minimum
            // of 1 gives 0% when nobody fired.
            var hits = battles.Sum(static battle => battle.Own.ShotsHit) * 100f
                / Math.Max(1, battles.Sum(static battle => battle.Own.ShotsFired));
            Console.WriteLine(string.Create(
                CultureInfo.InvariantCulture,
                $"{mode.Name,-20}{skill.Name,-14}{tier,5}{battles.Count,9}{$"{won * 100:F0}% ± {error * 100:F1}",13}{row,6}"
                + $"{battles.Average(static battle => battle.IsUpperHalf ? 100f : 0),11:F0}%"
                + $"{battles.Average(static battle => battle.Own.Kills),7:F2}{battles.Average(static battle => battle.Own.Deaths),6:F2}"
                + $"{hits,5:F0}%"));
        }
    }

    /// <summary>
    /// Anything but a victory extends the streak: defeat, defeat, victory, defeat counts 1, 2, 0, 1
    /// and returns 2.
    /// </summary>
    private static float CountDefeatsInRow(List<Fought> life)
    {
        var (most, now) = (0, 0);
        foreach (var battle in life)
            most = Math.Max(most, now = battle.Own.Victory ? 0 : now + 1);
        return most;
    }

    private static List<Fought> Live(Skill skill, string modeName, int number, int battles) => SimulatedPlayer.OnServer((server, time) =>
    {
        var player = new SimulatedPlayer(server, time, number);
        player.Begin();
        // The first battle is fought offline.
        player.Do(static player => player.Credit(new() { win = true, kills = 1, score = 10 }, Player.Wage.All));
        player.Spend();
        var mode = server.Data.Modes.First(mode => mode.Name == modeName);
        var fought = new List<Fought>();
        // Person 3 starts at seed 3001, so people share no seeds as long as a life has at most
        // 1000 battles. Battles fought to unlock the mode use up seeds too, but aren't added to
        // the result.
        for (var seed = ((ulong)number * 1000) + 1; fought.Count < battles; seed++)
        {
            if (player.Ask(player => player.HasReached(mode.UnlockedLevel)))
                fought.Add(Fight(server, time, player, mode, skill, seed));
            else
                Fight(server, time, player, server.Data.Plays[0].Mode, skill, seed);
        }
        return fought;
    });

    private static Fought Fight(AccountServer server, ManualTime time, SimulatedPlayer player, ModeData mode, Skill skill, ulong seed)
    {
        // Waits in steps of an hour on the manual clock until there is fuel for the battle.
        while (!player.Do(player => player.RequireFuelFor(mode.UniqueId, 0)))
            time.Advance(3600);
        var (seat, play, people) = player.Ask(player =>
        {
            player.User.battleDeck = [Find(PowerUpCardData.Type.Defense), Find(PowerUpCardData.Type.Support), null];
            var seat = player.TakeSeat(mode, UniqueId.Empty, "");
            // MaxBy takes the first of equals, so shuffling makes the choice random among maps
            // that were played equally long ago.
            return (seat, player.RequirePlays(mode).Shuffle().MaxBy(play => player.CountBattlesSince(play.MapSceneId))!,
                server.People.Near([seat], server.Now).Select(person => server.FindUser(person.PublicId)!).ToList());

            // Finds the first card of this type that the player owns and that needs no target
            // position; without one, the slot stays empty.
            UniqueId? Find(PowerUpCardData.Type type) => player.Data.Cards.FirstOrDefault(
                card => card.CardType == type && !card.RequiresPosition && player.Cards.GetValueOrDefault(card.UniqueId) > 0)?.UniqueId;
        });
        // Starts with the break between battles and grows with the simulated steps, so that the
        // account server's clock can catch up afterwards.
        var seconds = ModeReport.SecondsBetween;
        var report = RoomBattle.Play(play, [seat], people, seed, tank =>
        {
            var person = new Person(skill);
            tank.Object.Add(person);
            person.RegisterControlable(tank);
        }, (_, _) => seconds += Clock.PhysicsDelta);
        time.Advance(seconds);
        var own = report.Players.Single(static one => !one.Info.IsBot);
        player.Do(player =>
        {
            // The battle is over already, but it has to be begun on the account before it can be
            // finished. Its end is set to the server's time, which was advanced just before.
            player.BeginBattle(report.BattleId, report.PlayDataId);
            player.Finish(report with { Ended = server.Now }, own);
        });
        player.Spend();
        // Integer division leaves the middle place out: with 8 places, ranks 1 to 4 are the upper
        // half, with 7 only 1 to 3.
        return new(
            server.Data.Tanks[own.TankId!.Value].Tier, (MatchEndUserInfo)own.Info,
            own.Info.BattlefieldRank <= report.Players.Count(static one => one.HasPlace) / 2);
    }

    /// <summary>A battle in a tank of this tier.</summary>
    private readonly record struct Fought(int Tier, MatchEndUserInfo Own, bool IsUpperHalf);
}
