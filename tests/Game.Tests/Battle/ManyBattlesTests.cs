/*
 * Plays fifty simulated battles between bots in parallel and checks that they stay lively. A seed
 * picks the map, the difficulty and the tank, and BotBattle.Play returns the figures that are
 * judged afterwards. Hard limits apply to every battle, while AssertMost lets a tenth of them miss
 * a stricter one. Both sides also have to win at least once.
 */
using static Duskroll.Battle.Sim.Bots.AIController;

namespace Duskroll.Tests.Battle;

/// <summary>Bots fight battles with many seeds on the game's maps; each battle has to be lively.</summary>
public sealed class ManyBattlesTests
{
    private const int Battles = 50;

    private static readonly string[] _maps = ["Harvest Ridge", "Quarry Nine", "Saltmarsh Crossing", "Station Twelve", "Old Harbour"];
    private static readonly string[] _tanks = ["Thistle", "Briar", "Bulwark"];
    private static readonly DifficultyLevel[] _difficulties =
    [
        DifficultyLevel.Easy, DifficultyLevel.Medium, DifficultyLevel.Hard, DifficultyLevel.Hard,
    ];

    [Fact]
    public void EveryBattleIsAFight()
    {
        // The divisors are the lengths of the three arrays and have to change with them. As 5, 4
        // and 3 share no factor, a combination returns only after 60 seeds, so no two of the 50
        // battles have the same setting. Seed 7 gives Saltmarsh Crossing, Hard and Briar.
        var battles = Enumerable.Range(1, Battles).AsParallel()
            .Select(seed => BotBattle.Play((ulong)seed, _maps[seed % 5], _difficulties[seed % 4], tank: _tanks[seed % 3])).ToList();
        // Limits for every single battle.
        Assert.All(battles, battle => Assert.True(battle.FirstHit is > 1 and < 30, $"{battle} begins at the wrong time"));
        Assert.All(battles, battle => Assert.True(battle.Drivers.Sum(d => d.Stats.Deaths) > 0, $"{battle} destroys nothing"));
        Assert.All(battles, battle => Assert.True(battle.Drivers.Max(d => d.LongestRest) < 10, $"{battle} has a bot that is stuck"));
        Assert.All(
            battles, battle => Assert.True(battle.Drivers.Max(d => d.LongestInTheOpen) < 20, $"{battle} has a bot that stays in the open"));
        // Limits that most battles have to keep.
        AssertMost(battles, battle => battle.FirstHit < 12, "begins late");
        AssertMost(battles, battle => battle.Drivers.Sum(d => d.Stats.Deaths) >= 3, "destroys too little");
        AssertMost(battles, battle => battle.Drivers.Min(d => d.Stats.Shots) > 0, "has an idle bot");
        AssertMost(battles, battle => battle.Drivers.Max(d => d.LongestRest) < 4, "has a bot that gets stuck");
        AssertMost(battles, battle => battle.Drivers.Max(d => d.LongestInTheOpen) < 8, "has a bot that stands in the open");
        Assert.Contains(battles, battle => battle.ScoreA > battle.ScoreB);
        Assert.Contains(battles, battle => battle.ScoreB > battle.ScoreA);
    }

    private static void AssertMost(List<BotBattle> battles, Func<BotBattle, bool> isFine, string fault)
    {
        var others = battles.Where(battle => !isFine(battle)).ToList();
        // With 50 battles, up to 5 may fail. The message lists those that did.
        Assert.True(others.Count <= Battles / 10, $"Too often a battle {fault}:\n{string.Join('\n', others)}");
    }
}
