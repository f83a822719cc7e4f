/*
 * Checks how bots are made up and how they come and go. Most tests start an OfflineMatch with a
 * given player's tank and then inspect the bots' profiles or let the manager remove and add bots.
 * The others ask the sources directly: the id counter, the databases of names and flags, and the
 * draw of difficulties. Where chance is involved, they look at many draws or several seeds and
 * compare sums or shares instead of single results.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim.Bots;
using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Services;
using Duskroll.Tests.Players;

namespace Duskroll.Tests.Battle;

/// <summary>The bots' names, tanks and equipment.</summary>
public sealed class BotIdentityTests
{
    /// <summary>
    /// The player's weakest gear sets the measure: tier 1, no upgrades, only standard ammo and no
    /// cards. Bots also have no account, hence the empty ids.
    /// </summary>
    [Fact]
    public void ABeginnerMeetsBeginners()
    {
        using var match = new OfflineMatch(tank: "Gnat");
        foreach (var bot in match.Manager.ValidBots)
        {
            var profile = bot.UserProfile;
            Assert.Equal((1, 0), (profile.EquippedTank!.Tier, profile.EquippedTank.PartsUpgrades.TotalUpgrades()));
            Assert.Equal([match.Manager.StandardAmmo], profile.EquippedAmmoDatas!.Select(ammo => ammo!.Data));
            Assert.Equal([null, null, null], profile.BattleDeck!);
            Assert.Equal(FlagData.Continent.Europe, profile.CountryFlag!.FlagContinent);
            Assert.Equal((UniqueId.Empty, UniqueId.Empty), (bot.UserId, bot.UserPublicId));
        }
    }

    [Fact]
    public void BotsSuitTheTanksInTheMatch()
    {
        var (cards, ammo, ranks, customs, upgrades) = (0, 0, new HashSet<int>(), 0, 0);
        // Several seeds, because one match has too few bots to show that cards, ammo and
        // decoration occur at all.
        for (var seed = 1u; seed <= 4; seed++)
        {
            using var match = new OfflineMatch(seed, tank: "Redoubt");
            foreach (var bot in match.Manager.ValidBots)
            {
                var (profile, tank) = (bot.UserProfile, bot.UserProfile.EquippedTank!);
                Assert.InRange(tank.Tier, 3, 7);
                Assert.True(profile.Rank! >= tank.UnlockedRank!);
                Assert.Null(profile.BattleDeck![2]);
                Assert.All(profile.BattleDeck.OfType<PowerUpCardData>(), card =>
                    Assert.True(!card.RequiresPosition && card.Tier <= 6 && card != GameData.Current.RespawnShield));
                Assert.True(profile.Ammo.Values.Sum() <= 5);
                // Holds in both directions: a bot has standard ammo equipped exactly if it carries
                // no other.
                Assert.Equal(profile.Ammo.Count == 0, profile.EquippedAmmoDatas!.Exists(item => item!.Data.Standard));
                cards += profile.BattleDeck.Count(card => card != null);
                ammo += profile.Ammo.Count;
                // A bot with both a decal and a pattern counts once, as the condition spans both.
                customs += tank.EquippedDecal != null || tank.EquippedPattern != null ? 1 : 0;
                upgrades += tank.PartsUpgrades.TotalUpgrades();
                ranks.Add(App.Ranks.IndexOf(profile.Rank!));
            }
        }
        // The 28 bots have two usable card slots each, 56 in all, so more than 40 cards means that
        // decks are mostly full. The other sums only have to show some variety.
        Assert.True(cards > 40 && ammo > 0 && ranks.Count > 1 && customs > 0 && upgrades > 0);
    }

    [Fact]
    public void BotsMakeRoomForPlayers()
    {
        using var match = new OfflineMatch();
        match.StopBots();
        var manager = match.Manager;
        // Marked by its lost energy, so that the removal below can be seen to spare it and take
        // the two unhurt bots of its team.
        var hurt = match.Bots.First(bot => bot.Team == GameTeam.A);
        hurt.Energy /= 2;
        // Takes nobody away here; the match keeps its eight tanks.
        manager.CheckNeedRemoveBot();
        Assert.Equal(8, manager.Count);
        manager.ServerRemoveBotTeam(GameTeam.A, 2);
        Assert.Equal([hurt], match.Bots.Where(bot => bot.Team == GameTeam.A));
        Assert.Equal(6, manager.SpawnedOnClient.Count);

        // Free seats are filled one after the other, with a delay.
        manager.StartRoutine(manager.SpawnBots());
        // After 145 steps no seat has been filled; after 305 both have. With 30 steps to a second
        // that is one bot about every 5 seconds, and the 10 extra steps leave some slack.
        match.Step(29 * 5);
        Assert.Equal(6, manager.Count);
        match.Step(10 + (5 * 30));
        Assert.Equal((8, 4), (manager.Count, match.Bots.Count(bot => bot.Team == GameTeam.B)));
        // Only bots go, so the player is the one who remains.
        manager.RemoveAllBots();
        Assert.Equal((1, false), (manager.Count, manager.HasBots));
    }

    [Fact]
    public void IdsGoRound()
    {
        var ids = new AtomicId(0, 100);
        // The upper limit belongs to the range: 0 to 100 are 101 ids, and the 102nd draw starts
        // again at 0.
        Assert.Equal([.. Enumerable.Range(0, 101), 0, 1], Enumerable.Range(0, 103).Select(_ => (int)ids.Next()));
        ids.Reset();
        Assert.Equal(0, ids.Next());
    }

    /// <summary>Each player who leaves and returns costs an id, so they can wrap around during a match. A bot with a player's id would take
    /// his place in the match.</summary>
    [Fact]
    public void NoBotGetsAPlayersId()
    {
        using var match = new OfflineMatch();
        // These 101 rounds use up as many ids as a counter from 0 to 100 has, so the player's own
        // number comes up on the way and has to be skipped.
        for (var i = 0; i <= 100; i++)
        {
            match.Manager.ServerRemoveBot();
            match.Manager.ServerAddBot();
        }
        Assert.Same(match.Player, match.Manager.SpawnedOnServer[match.Player.UserId].TankController);
        Assert.Equal(8, match.Manager.Count);
    }

    [Fact]
    public void NamesAndFlagsComeFromTheContent()
    {
        using var host = new Host(new ManualTime());
        var data = GameData.Current;
        // The argument works as a chance for a "Player" name: 1.1 lies above any share and gives
        // nothing else, 0 gives none. Names are drawn at random, hence the 50 tries.
        Assert.All(Enumerable.Range(0, 50), _ => Assert.Matches("^Player[0-9]{1,5}$", data.BotNames.GetName(1.1f)));
        Assert.All(Enumerable.Range(0, 50), _ => Assert.DoesNotMatch("^Player", data.BotNames.GetName(0)));
        Assert.NotNull(data.BotIdentities.GetEntry().Flag);
        // The setter drops accented letters, the underscore and the exclamation mark, then cuts to
        // 15 characters. The cut comes second: done first, it would leave only "irann42 of ". The
        // space at the end stays.
        var entry = new EnhancedBotNamesDatabase.Entry { Name = "Éirann_é42! of the Long Name" };
        Assert.Equal("irann42 of the ", entry.Name);

        var flag = data.Flags.Get("dk")!;
        Assert.Equal("Denmark", flag.Name);
        // Must run before a configuration is set, as it checks the case without one.
        Assert.Null(BotFlagAbTestHelper.GetBotFlag(flag));
        ABTestManager.SetConfig(ABTestManager.Test.BotsCountryFlag, new ABTestManager.BotFlagConfig { Enabled = true });
        Assert.Same(flag, BotFlagAbTestHelper.GetBotFlag(flag));
        ABTestManager.SetConfig(ABTestManager.Test.BotsCountryFlag, new ABTestManager.BotFlagConfig { Enabled = true, EnemyFlag = true });
        Assert.Contains(BotFlagAbTestHelper.GetBotFlag(flag), flag.Enemys);
        // Even with the test switched on, a flag without enemies yields no flag.
        Assert.Null(BotFlagAbTestHelper.GetBotFlag(new FlagData()));
    }

    /// <summary>
    /// Players and bots draw from one sequence of ids: the player gets 0 and the bot after him 1.
    /// </summary>
    [Fact]
    public void PlayersAndBotsCountOn()
    {
        using var run = new SignedIn();
        var (manager, record) = (App.NetworkManager, SignedIn.Newcomer());
        var player = manager.GeneratePlayerUserProfile(record, GameTeam.B);
        var bot = manager.GenerateBotUserProfile("", "Moles", GameTeam.A, null, null);
        Assert.Equal((0, GameTeam.B, run.Profile.Nickname), (player.PlayerId, player.Team, player.Nickname));
        Assert.Equal((1, "Rookie", "Moles"), (bot.PlayerId, bot.Nickname, bot.ClanName));
        Assert.Contains(GameData.Current.Cards[0], manager.AllRankUnlockablesData);
    }

    /// <summary>
    /// The shares fit an even draw between 0 and 1 that is raised to the exponent, easy below 0.1
    /// and hard above 0.4. With exponent 2 the limits become their roots, 0.316 and 0.632, which
    /// leaves 0.32 for easy and 0.37 for hard.
    /// </summary>
    [Theory]
    [InlineData(1, 0.6, 0.1)]
    [InlineData(2, 0.37, 0.32)]
    public void AHigherExponentDrawsEasierBots(float exponent, double hard, double easy)
    {
        using var host = new Host(new ManualTime());
        var drawn = Enumerable.Range(0, 4000).Select(_ => BotFactory.GetBotDifficulty(exponent)).ToList();
        // The last argument is a tolerance: 0.03 is 120 of the 4000 draws, several times the usual
        // scatter.
        Assert.Equal(hard, drawn.Count(d => d == AIController.DifficultyLevel.Hard) / 4000.0, 0.03);
        Assert.Equal(easy, drawn.Count(d => d == AIController.DifficultyLevel.Easy) / 4000.0, 0.03);
    }
}
