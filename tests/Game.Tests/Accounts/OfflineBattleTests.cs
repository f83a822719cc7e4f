using System.Text.Json.Nodes;
using Duskroll.Battle.Net;
using Duskroll.Career;
using Duskroll.Data;
using Duskroll.LocalServer.Accounts;
using Duskroll.Players.Records;

namespace Duskroll.Tests.Accounts;

public sealed class OfflineBattleTests : AccountServerTest
{
    /// <summary>Only the client reports an offline battle, so its rewards are capped, and only a few battles a day earn any.</summary>
    [Fact]
    public void AnOfflineBattleIsPaidOnceAndWithinLimits()
    {
        SignIn();
        var (league, player) = (Data.Leagues[0], Profile.Id);
        var pushed = new List<string>();
        Client.EventPushReceived += (route, _) => pushed.Add(route);
        JsonObject Battle(int kills) =>
            new MatchEndUserInfo { UserId = player, Kills = kills, KillsScore = 5000, Victory = true, SoftPacks = 99, HardPacks = -99 }
                .CreatePlayerJson();

        Assert.True(Result(Client.OfflineMatchEnd(Battle(3))));
        var first = Kept();
        Assert.Equal(league.RewardWin + (6 * league.RewardDropSoft), first.softCurrency);
        Assert.Equal(
            (1, 200, 3, league.TechPointsWin), (first.totalBattles, first.totalScore, first.totalKills, first.duroz![0].techTreePoints));
        // The gold comes from the first level and the second rank.
        Assert.Equal(Data.PlayerLevels[1].HardCurrencyReward + Data.Ranks[1].HardCurrencyReward, first.hardCurrency);
        // Tech points and league score are only counted by the server, so the client is told to fetch the profile when it is online again.
        Assert.NotNull(Result(Client.GetNewPlayerScoreActivity()));
        Settle();
        Assert.Equal(["game.newVersion"], pushed);
        pushed.Clear();

        Assert.True(Result(Client.OfflineMatchEnd(Battle(3))));
        Assert.False(Result(Client.OfflineMatchEnd(Battle(4))));
        Assert.Equal((1, 1), (Kept().totalBattles, Resyncs));

        for (var kills = 5; kills < 8; kills++)
        {
            Time.Offset += TimeSpan.FromMinutes(2);
            Assert.True(Result(Client.OfflineMatchEnd(Battle(kills))));
        }
        var last = Kept();
        // The fourth battle counts for the statistics only: a level would bring gifts.
        Assert.Equal((3, 4, 3 * first.softCurrency, 600), (last.totalBattles, last.totalWins, last.softCurrency, last.totalScore));
        // The client expects more than it gets, and is told to fetch the profile when it is online again.
        Assert.Empty(pushed);
        for (var i = 0; i < 2; i++)
            Assert.NotNull(Result(Client.GetNewPlayerScoreActivity()));
        Settle();
        Assert.Equal(["game.newVersion"], pushed);
    }

    /// <summary>A new player's first team battle is an offline one.</summary>
    [Fact]
    public void AnOfflineBattleCountsForTheMissionsOfItsMode()
    {
        SignIn();
        var asked = Data.Missions.Where(static mission => mission is { Mode: not null, Counts: MissionData.Deed.Battle }).ToList();
        Change(player => player.Missions.missions =
            asked.ToDictionary(
                mission => $"{mission.UniqueId}",
                mission => new DailyMissions.DailyMission { missionId = mission.UniqueId, targetValue = 2 }));
        Assert.True(Result(Client.OfflineMatchEnd(new MatchEndUserInfo { UserId = Profile.Id }.CreatePlayerJson())));
        Change(player => Assert.All(asked, mission => Assert.Equal(
            mission.Mode!.GameMode == GameMode.DeathMatch ? 1 : 0, player.Missions.missions![$"{mission.UniqueId}"].progress)));
    }

    [Fact]
    public void ABattleIsDoubledOnceAndOnlyForWhatItBrought()
    {
        SignIn();
        var place = Data.AdsPlacements.First(place => place.Name == "Double Reward");
        var early = Client.GetExtraBattleReward(place, Server.Now, 50);
        Frame();
        Change(player => player.Credit(new() { win = true, score = 50 }, Player.Wage.All));
        Assert.True(Result(early));
        Assert.Equal((2, 100), (Profile.Stats.Battles, Profile.Stats.Score));
        Assert.False(Result(Client.GetExtraBattleReward(place, Server.Now, 50)));
        // Doubling for gold can't be claimed as a watched ad.
        var forGold = Data.AdsPlacements.First(place => place.Name == "Double Reward for Gold");
        var gold = Kept().hardCurrency;
        Assert.False(Result(Client.WatchedAd(forGold, Server.Now)));
        Assert.Equal(gold, Kept().hardCurrency);
        Change(player => player.Credit(new() { score = 10 }, Player.Wage.All));
        Assert.False(Result(Client.GetExtraBattleReward(place, Server.Now, 11)));
        Assert.False(Result(Client.GetExtraBattleReward(Data.AdsPlacements.First(place => !place.DoublesBattle), Server.Now, 10)));
        Assert.Equal((3, 110), (Kept().totalBattles, Kept().totalScore));
    }
}
