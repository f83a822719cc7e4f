/*
 * Checks what the end of a battle does to the player: chests, reports, cup results, the offer to
 * reconnect, and pay. Most tests build an OnlineMatch whose first entry is the player, with id 0,
 * and call End with the scores of team A and team B, followed by the ids from first to last place.
 * The profile keeps its counts from one End to the next, so later expectations within a test
 * include the earlier battles. The tests on SignedIn skip the match and credit or limit the
 * statistics directly.
 */
using Duskroll.Battle.Entry;
using Duskroll.Battle.Net;
using Duskroll.Battle.Net.Messages;
using Duskroll.Battle.Sim;
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Tests.Players;
using Duskroll.Tracking;

namespace Duskroll.Tests.Battle;

public sealed class MatchEndTests
{
    private const string Teams = "Team Battle at Quarry Nine";
    private const string Alone = "Free for All at Quarry Nine";

    [Fact]
    public void ChestsAreEarnedAfterTheFirstOne()
    {
        // The player is on team B, so 10 to 20 is a victory here and 20 to 10 a defeat.
        using var match = new OnlineMatch(Teams, (GameTeam.B, ""), (GameTeam.A, ""), (GameTeam.B, ""));
        var user = match.User;
        user.ChestSlots = new UserChestSlots();
        user.ChestSlots.InitializeChestSlots([null, null, null, null]);
        user.Stats = new Profile.BattleStats { Battles = 2 };
        match.End(10, 20, 0, 1, 2);
        // Even a victory earns no chest yet in this battle, the third of the profile.
        Assert.Equal((null, true, 3), (user.ChestSlots.Prize, App.CanShowFirstWithBattleResult, user.Stats.Battles));

        // The tutorial's chest is granted whatever the result.
        match.End(20, 10, 0, 1, 2);
        Assert.Equal(App.TutorialChestData, user.ChestSlots.Prize!.Chest);
        Assert.False(App.CanShowFirstWithBattleResult);

        user.ChestsTutorialDone = true;
        // The tutorial's chest would otherwise still be the prize, and the check for null below
        // couldn't tell that a defeat and a draw earn nothing.
        user.ChestSlots.ClearPrize();
        match.End(20, 10, 0, 1, 2);
        match.End(10, 10, 0, 1, 2);
        Assert.Null(user.ChestSlots.Prize);
        Assert.True(App.CanShowPack);
        match.End(10, 20, 0, 1, 2);
        Assert.Equal((1, false), (user.ChestsReceived, App.CanShowPack));
        // Five battles were added to the 2 at the start. Only the first and the last of them were
        // won.
        Assert.Equal((5 + 2, 2), (user.Stats.Battles, user.Stats.Wins));
    }

    [Fact]
    public void ReportsTellTheOwnSideFirst()
    {
        // The player's team B has two members and the other side one, so a swap of the sides would
        // show in the scores as well as in the numbers.
        using var match = new OnlineMatch(Teams, (GameTeam.B, ""), (GameTeam.A, ""), (GameTeam.B, ""));
        var reports = new Dictionary<string, string>();
        match.Host.Get<Analytics.Reports>().Reported += (name, values) => reports[name] = string.Join(' ', values);
        match.End(10, 20, 0, 1, 2);
        // Own score, other score, own players, other players.
        Assert.StartsWith("20 10 2 1 ", reports["MatchResultTeamsVictory"]);
        Assert.Contains(" 3 2 1 ", reports["MatchEnd"]);
    }

    /// <summary>A win in a cup needs enough points for a crate. The crate that every beginner gets doesn't count.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ACupsBattleIsWonByWhoEarnsACrate(bool isWon)
    {
        using var match = new OnlineMatch(Teams, (GameTeam.A, ""), (GameTeam.B, ""));
        match.User.ChestSlots = new UserChestSlots();
        match.User.ChestSlots.InitializeChestSlots([null, null, null, null]);
        match.User.Stats = new Profile.BattleStats { Battles = 9 };
        var hud = new CupHud();
        (match.Manager.GameHud, match.Manager.Tournament) = (hud, GameData.Current.Tournaments[0]);
        match.End(isWon ? 20 : 10, 15, 0, 1);
        // The prize is there in both cases, because the tutorial isn't done. It therefore can't
        // decide the cup's battle, which the next line checks through what the HUD was told.
        Assert.NotNull(match.User.ChestSlots.Prize);
        Assert.Equal([isWon], hud.Battles);
    }

    /// <summary>The battle's time limit wouldn't have been reached yet.</summary>
    [Fact]
    public void ABattleThatIsDecidedEarlyIsNoneToComeBackTo()
    {
        using var match = new OnlineMatch(Teams, (GameTeam.A, ""), (GameTeam.B, ""));
        (match.Manager.Address, match.Manager.Port) = ("10.0.0.7", 4711);
        // The address and the port are set before this call, so the battle is known by the time
        // the scene counts as loaded.
        match.Host.Scenes.Lasting.Add(new BattleReconnectManager()).OnBattleSceneLoaded(GameData.Current.Plays[0]);
        match.Host.Step();
        Assert.True(BattleReconnectManager.ThereIsOnGoingBattle());
        // Hardly any time has passed, so it is the result that has to clear the battle, not the
        // clock.
        match.End(20, 10, 0, 1);
        match.Host.Step();
        Assert.False(BattleReconnectManager.ThereIsOnGoingBattle());
    }

    [Fact]
    public void TheFirstThreeGetAChestWhereEachPlaysAlone()
    {
        using var match = new OnlineMatch(
            Alone, (GameTeam.None, ""), (GameTeam.None, ""), (GameTeam.None, ""), (GameTeam.None, ""), (GameTeam.None, ""));
        match.User.ChestsTutorialDone = true;
        match.User.ChestSlots = new UserChestSlots();
        match.User.ChestSlots.InitializeChestSlots([null, null, null, null]);
        // The player is fourth, then third, then first. The counts add up: nothing, one chest
        // without a victory, and a second chest with the first victory.
        match.End(0, 0, 1, 2, 3, 0, 4);
        Assert.Equal((0, 0), (match.User.ChestsReceived, match.User.Stats.Wins));
        match.End(0, 0, 1, 2, 0, 3, 4);
        Assert.Equal((1, 0), (match.User.ChestsReceived, match.User.Stats.Wins));
        match.End(0, 0, 0, 1, 2, 3, 4);
        Assert.Equal((2, 1), (match.User.ChestsReceived, match.User.Stats.Wins));
    }

    [Fact]
    public void TheLastPlaceIsPaidOnlySoOftenADay()
    {
        using var match = new OnlineMatch(Teams, (GameTeam.A, "Moles"), (GameTeam.B, ""), (GameTeam.A, "Moles"), (GameTeam.A, ""));
        // Two last places a day are still paid. The third is counted too, but marks the battle as
        // negative.
        App.ActivityData.negativeBattleTimes = 2;
        var league = match.User.League;
        for (var times = 1; times <= 3; times++)
        {
            // The player is third of four, yet last within team A, whose members are 0, 2 and 3.
            match.End(0, 10, 2, 3, 0, 1);
            Assert.Equal((times, times == 3), (match.User.NegativeBattleTimes, match.User.IsNegativeBattle));
        }
        // Three defeats, but pay for two.
        Assert.Equal(2 * league.RewardLose, match.User.SoftCurrency);
        // The rank counts only the own team. In the second order player 1 leads, but belongs to
        // team B, so the player is second behind 2.
        Assert.Equal(3, match.Manager.GetPlayerRank(Places(2, 3, 0, 1)));
        Assert.Equal(2, match.Manager.GetPlayerRank(Places(1, 2, 0, 3)));
        // A player has left, or another one is last.
        Assert.False(match.Manager.ChcekIsLastRank(Places(2, 9, 0, 1)));
        Assert.False(match.Manager.ChcekIsLastRank(Places(2, 0, 3, 1)));

        using var friends = new OnlineMatch(Teams, (GameTeam.A, "Moles"), (GameTeam.A, "Moles"), (GameTeam.A, "Moles"));
        // The whole team shares "Moles" here, and then the last place isn't held against the
        // player. In the match above player 3 was without it.
        Assert.False(friends.Manager.ChcekIsLastRank(Places(1, 2, 0)));
        using var alone = new OnlineMatch(Alone, (GameTeam.None, ""), (GameTeam.None, ""));
        Assert.Equal((true, false), (alone.Manager.ChcekIsLastRank(Places(1, 0)), alone.Manager.ChcekIsLastRank(Places(0, 1))));
    }

    [Fact]
    public void ABattleIsCreditedAtOnce()
    {
        using var run = new SignedIn();
        var (user, league, pack) = (run.Profile, run.Profile.League, new BattlePack());
        Host.Current.Put<IBattlePackManager>(pack);
        user.VipEndingDate = run.Now.AddDays(1);
        (user.Energy, user.LeagueScore, user.Stats) = (5, 0, default);
        // The profile may already own something, so the checks compare with what it had before.
        var (soft, hard, points) = (user.SoftCurrency, user.HardCurrency, user.EquippedTank!.TechPoints);
        var stats = new BattleStats { Kills = 3, Deaths = 1, Score = 70, DistanceDriven = 99.7f };
        foreach (var kind in new[] { ItemType.SoftCurrencyItem, ItemType.SoftCurrencyItem, ItemType.HardCurrencyItem, ItemType.GasItem })
            stats.AddCollected(kind);

        var factor = run.Data.BattleRewardMultiplier;
        // With a factor of 1 the sums below would come out right even if it were never applied.
        Assert.True(factor > 1);
        var reward = App.NetworkManager.ApplyBattleRewardLocal(stats, true, null, false);
        Assert.Equal((int)MathF.Round(league.RewardWin * factor), reward);
        // The two pickups are multiplied together and rounded once. Were one worth 5 and the
        // factor 1.5, that would be 15, while rounding each alone would give 16. Hard currency and
        // gas are credited without the factor.
        Assert.Equal(soft + reward + (int)MathF.Round(2 * league.RewardDropSoft * factor), user.SoftCurrency);
        Assert.Equal((hard + league.RewardDropHard, 5 + league.RewardDropGas), (user.HardCurrency, user.Energy));
        // Tech points are rounded up, so any fraction counts as a whole point.
        Assert.Equal(points + (int)MathF.Ceiling(league.TechPointsWin * factor), user.EquippedTank.TechPoints);
        Assert.Equal((70, 100, 3), (user.LeagueScore, user.Stats.DistanceDriven, user.Stats.Kills));
        Assert.Equal(70, pack.PointsDiff);
        Assert.Contains(run.Reports, report => report.StartsWith("FinishFirstBattle", StringComparison.Ordinal));
    }

    [Fact]
    public void AnOfflineResultIsCutDownToWhatIsBelieved()
    {
        using var run = new SignedIn();
        var worth = run.Profile.League.RewardDropScore;
        var profile = new BattleProfile(0, new Profile(App.UserProfileData, UniqueId.Empty), GameTeam.A);
        var stats = profile.Stats;
        for (var i = 0; i < 8; i++)
            stats.AddCollected(ItemType.ScoreItem);
        (stats.Score, stats.Kills, stats.Deaths) = (250 + (8 * worth), 12, 11);
        TankNetworkManager.ClampOfflineBattleResult(profile);
        // Points from the fight and from pickups are limited apart from each other: 250 becomes
        // 200, and of 8 pickups 6 are kept. If a pickup were worth 15, the score would fall from
        // 370 to 290.
        Assert.Equal((200 + (6 * worth), 10, 10, 6), (stats.Score, stats.Kills, stats.Deaths, stats.TotalPacks));
    }

    /// <summary>
    /// Only the order of the ids matters, best first; the other values stay 0.
    /// </summary>
    private static NetworkMessageList<PlayerScore> Places(params short[] ids)
    {
        var places = new NetworkMessageList<PlayerScore>();
        foreach (var id in ids)
            places.Add(new PlayerScore(id, 0, 0, 0));
        return places;
    }

    private sealed class CupHud : NullGameHud
    {
        public List<bool> Battles { get; } = [];

        /// <summary>
        /// Keeps each result it is told, so a test notices a call too many as well as a wrong one.
        /// </summary>
        public override void ShowTournamentFeedback(UniqueId tournamentId, bool victory) => Battles.Add(victory);
    }

    private sealed class BattlePack : IBattlePackManager
    {
        public bool HasLoaded => true;

        public IBattlePackManager.BattlePack CurrentPack => new(false, 20, 100);

        public int PointsDiff { get; set; }
    }
}
