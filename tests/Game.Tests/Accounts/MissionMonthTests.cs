/*
 * Plays a simulated player through at least 30 days to show that each non-event mission of a level
 * can be finished and that more than 60% of those handed out are. Bot battles are fought once and
 * turned into results, which the test feeds to Play in rotation while it moves the server's clock
 * forward by hand. Play credits a battle and then spends on crates and upgrades, and Collect
 * claims finished missions once a day. The tallies that Collect keeps decide the test.
 */
using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.LocalServer.Accounts;
using Duskroll.Shop;
using Duskroll.Tests.Battle;
using static Duskroll.Battle.Sim.Bots.AIController;

namespace Duskroll.Tests.Accounts;

/// <summary>A month of a player with three sessions of ten minutes a day. The battles' statistics come from bots on the game's own
/// maps.</summary>
public sealed class MissionMonthTests : AccountServerTest
{
    private const int Days = 30;

    /// <summary>Limit for missions that are seldom drawn.</summary>
    private const int MostDays = 400;

    /// <summary>
    /// Fought once and shared by all cases, since bot battles are slow to repeat. Odd seeds play on
    /// Old Harbour, even ones on Harvest Ridge, and each driver gives one result. The parallel
    /// query doesn't keep the order of the seeds, so the rotation may differ between runs. Play
    /// overwrites the win, rank and mode of these shared objects before each use.
    /// </summary>
    private static readonly Lazy<List<BattleResult>> _battles = new(() => [.. Enumerable.Range(1, 6).AsParallel()
        .Select(seed => BotBattle.Play((ulong)seed, seed % 2 == 0 ? "Harvest Ridge" : "Old Harbour", DifficultyLevel.Medium))
        .SelectMany(battle => battle.Drivers).Select(driver => new BattleResult
        {
            // These battles last a third as long as the players' own.
            kills = 3 * driver.Stats.Kills, shotsOnTarget = 3 * driver.Stats.Hits, dropsTotal = 3 * driver.Stats.TotalPacks,
            score = 200, distanceDriven = 550,
            hitsAtEnemyRear = 3, maxComboMultiplier = 3, commonPowerupsUsed = 2, rarePowerupsUsed = 1, SpecialHits = 5,
        })]);

    [Theory]
    [InlineData(5, "Briar")]
    [InlineData(15, "Hawthorn")]
    [InlineData(25, "Ironwood")]
    [InlineData(35, "Ironwood")]
    public void EveryMissionOfALevelCanBeDone(int level, string tank)
    {
        SignIn();
        Change(player =>
        {
            // Levels are stored from index 0, so level 5 is entry 4. The battle count is set to
            // what that level needs, so that both agree.
            var reached = Data.PlayerLevels[level - 1];
            (player.User.levelId, player.User.totalBattles, player.User.finishedChestsTutorial) =
                (reached.UniqueId, reached.BattlesNeeded, true);
            // The named tank only selects a tier. All tanks of that tier are added because Play
            // needs one of whichever role a mission asks for, and Last throws if there is none.
            foreach (var other in Data.Tanks.Where(other => other.Tier == Data.Tanks.First(best => best.Name == tank).Tier))
                player.AddTank(other.UniqueId);
            player.User.cardCollection = Data.Cards.ToDictionary(card => card.UniqueId, _ => 5);
            player.User.ammoCollection = Data.Ammo.Where(ammo => !ammo.Standard).ToDictionary(ammo => ammo.UniqueId, _ => 20);
        });
        // Starts in the morning, so that three sessions fit before midnight.
        Time.Offset += Server.Now.Date.AddHours(32) - Server.Now;
        var (given, done, number) = (new Dictionary<string, int>(), new Dictionary<string, int>(), 0);
        var expected = Data.Missions.Where(mission => mission.IsFor(level) && !mission.IsEvent).Select(mission => mission.Name).Order()
            .ToList();
        // Runs 30 days in any case, then goes on only while some expected mission hasn't been
        // claimed yet, up to day 400.
        for (var day = 0; day < Days || (day < MostDays && done.Count < expected.Count); day++)
        {
            // The hours from the start of one session to the next: 8:00, 13:00, 20:00 and again
            // 8:00, as 5 + 7 + 12 is 24.
            foreach (var hours in (int[])[5, 7, 12])
            {
                for (var battle = 0; battle < 3; battle++)
                {
                    // The index is read before the increment and hasWon after it, so battle 0 is
                    // lost, battle 1 won, and so on in turn.
                    Change(player => Play(player, _battles.Value[number++ % _battles.Value.Count], hasWon: number % 2 == 0));
                    Time.Offset += TimeSpan.FromMinutes(4);
                }
                // Only after the evening session, the last chance before midnight.
                if (hours == 12)
                    Change(Collect);
                // Three battles have already taken 12 of these minutes.
                Time.Offset += TimeSpan.FromHours(hours) - TimeSpan.FromMinutes(12);
            }
        }
        Assert.True(
            expected.SequenceEqual(done.Keys.Order()),
            string.Join(
                ", ",
                given.OrderBy(mission => mission.Key)
                    .Select(mission => $"{mission.Key}: {done.GetValueOrDefault(mission.Key)} of {mission.Value}")));
        Assert.True(done.Values.Sum() > given.Values.Sum() * 0.6);

        void Collect(Player player)
        {
            // Event missions are left out here as in the expected list, or the final comparison of
            // names would fail.
            var today = player.Missions.missions!.Values.Where(static mission => !mission.isEvent).ToList();
            Assert.Distinct(today.Select(mission => Data.Missions[mission.missionId].Counts));
            foreach (var mission in today)
            {
                var name = Data.Missions[mission.missionId].Name;
                // Counted before the check for progress, so that unfinished missions lower the
                // share that is tested at the end.
                given[name] = given.GetValueOrDefault(name) + 1;
                if (mission.progress < mission.targetValue)
                    continue;
                player.ClaimMission(mission.missionId);
                done[name] = done.GetValueOrDefault(name) + 1;
            }
        }
    }

    /// <summary>Fights a battle, then buys upgrades and opens crates as far as possible.</summary>
    private static void Play(Player player, BattleResult battle, bool hasWon)
    {
        (battle.win, battle.battlefieldRank) = (hasWon, hasWon ? 2 : 6);
        // The player chooses the mode and the tank for which the missions ask.
        var asked = player.Missions.missions!.Values.Where(mission => mission.progress < mission.targetValue)
            .Select(mission => player.Data.Missions[mission.missionId]).ToList();
        battle.Mode = asked.Find(mission => mission.Mode != null)?.Mode ?? player.Data.Modes[0];
        // Without an unfinished mission for a tank type, each tank matches and the last one is
        // taken.
        player.User.activeTankId =
            player.Tanks.Last(
                held => asked.Find(mission => mission.TankType.Length > 0) is not { } mission
                    || player.Data.Tanks[held.tankId].Role == mission.TankType).tankId;
        var (level, battles) = (player.User.levelId, player.User.totalBattles);
        player.Credit(battle, Player.Wage.All);
        // Keeps the player at the level whose missions are tested.
        (player.User.levelId, player.User.totalBattles) = (level, battles);
        if (hasWon)
            player.AddBattleCrate();
        for (var slot = 0; slot < player.CrateSlots.Count; slot++)
        {
            if (player.CrateSlots[slot] is { deliverTime: { } end } && end <= player.Now)
                player.OpenSlot(slot, forGold: false);
        }
        // Only one crate opens at a time. With no crate at all, FindIndex gives -1 and nothing
        // starts.
        if (!player.CrateSlots.Exists(slot => slot is { timeOpened: not null })
            && player.CrateSlots.FindIndex(slot => slot != null) is >= 0 and var next)
            player.StartOpening(next);
        // Copied to a list first, so that a claim may change the orders during the loop.
        foreach (var order in player.Orders.Where(order => order.deliverTime <= player.Now).ToList())
            player.Claim(order.id);
        // Upgrades are only bought for a mission, so that some are left for later ones.
        if (player.Orders.Count == 0 && asked.Exists(static mission => mission.Counts == MissionData.Deed.Upgrade))
            Improve(player);
    }

    /// <summary>
    /// Buys at most one upgrade, going through the tanks in turn and from low to high level within
    /// each. A refusal just leads to the next attempt, and if all are refused, nothing is bought.
    /// </summary>
    private static void Improve(Player player)
    {
        foreach (var held in player.Tanks)
        {
            var tank = player.Data.Tanks[held.tankId];
            foreach (var upgrade in tank.Parts.AllUpgrades.OrderBy(upgrade => upgrade.Level))
            {
                try
                {
                    player.Buy("upgrade", upgrade.UniqueId, Store.GetCurrencyString(Store.Currency.Soft), 1);
                    return;
                }
                catch (Refusal)
                {
                    // Not the part's next level, or too expensive for now.
                }
            }
        }
    }
}
