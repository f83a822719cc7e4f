/*
 * Checks the record that is written for each participant of a battle, and how a battle is decided
 * when lives are limited. The first test gives two tanks made-up statistics and compares the JSON
 * and the flags that GenerateUserInfo derives from them. The others use Begin to register tanks
 * with a PlayerStatsController, then report deaths to it and count how often it raises Decided.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Data;

namespace Duskroll.Tests.Battle;

public sealed class MatchRecordTests
{
    [Fact]
    public void AParticipantIsToldByItsBattle()
    {
        using var field = new Battlefield();
        var winner = field.Place(Vector3.Zero).UserProfile!;
        var loser = field.Place(new Vector3(0, 0, 40), team: GameTeam.B).UserProfile!;
        var account = UniqueId.Generate();
        // Two pickups at 15 points are part of the 130, so the record's "score" is 130 - 2 * 15 =
        // 100, while "battleHistoryScore" keeps the whole.
        winner.Profile.League.RewardDropScore = 15;
        winner.Stats.Score = 130;
        winner.Stats.DistanceDriven = 10.5f;
        winner.Stats.AddCollected(ItemType.ScoreItem);
        winner.Stats.AddCollected(ItemType.ScoreItem);

        var json = field.Manager.GenerateUserInfo(account, winner, false, 1, GameTeam.A, -1, []).CreatePlayerJson();
        // The keys are compared with their order, so moving a property in the record fails the
        // test.
        Assert.Equal(["isBot", "playerId", "playerPublicId", "results"], json.Select(p => p.Key));
        Assert.Equal(account.ToString(), (string?)json["playerId"]);
        var results = json["results"]!.AsObject();
        Assert.Equal(
            ["battlefieldRank", "battleHistoryScore", "kills", "deaths", "team", "skillId", "score", "win"],
            results.Take(8).Select(p => p.Key));
        // The distance of 10.5 is told as the whole number 10.
        Assert.Equal(
            "130 100 true 10 1 0 true",
            string.Join(' ',
                new[] { "battleHistoryScore", "score", "win", "distanceDriven", "teamBattlePlayed", "ffaBattlePlayed", "gainedChest" }
                .Select(key => results[key]!.ToJsonString())));
        // What doesn't apply is left out, not written as an empty value.
        Assert.False(results.ContainsKey("clanName"));
        Assert.False(results.ContainsKey("tournamentId"));

        // The loser's id is on the list passed last, which gives a chest in spite of the defeat.
        // Its id as the cup's winner has no effect as long as the manager has no tournament.
        var lost = (MatchEndUserInfo)field.Manager.GenerateUserInfo(account, loser, false, 2, GameTeam.A, loser.PlayerId, [loser.PlayerId]);
        Assert.Equal((false, true, false), (lost.Victory, lost.GainedChest, lost.WinTournamentBattle));
        field.Manager.Tournament = new TournamentData();
        // Now there is a tournament, but with no list and a defeat the loser gets neither the
        // chest nor the cup's victory.
        lost = (MatchEndUserInfo)field.Manager.GenerateUserInfo(account, loser, false, 2, GameTeam.A, loser.PlayerId, null);
        Assert.Equal((false, false), (lost.GainedChest, lost.WinTournamentBattle));

        var bot = field.Manager.GenerateUserInfo(UniqueId.Empty, loser, true, 2, GameTeam.A, -1, null).CreatePlayerJson();
        Assert.Equal("Tank 1", (string?)bot["results"]!["nickname"]);
    }

    [Fact]
    public void TheLastOneStandingDecidesTheMatch()
    {
        using var field = new Battlefield(GameMode.LastManStanding);
        var (players, controller) = Begin(field, GameTeam.None, GameTeam.None, GameTeam.None);
        var decided = 0;
        controller.Decided += () => decided++;
        // Two of three are still alive after this death, so nothing is decided. The next leaves
        // one, and Decided has to come exactly once.
        controller.PlayerDied(players[1]);
        Assert.Equal(0, decided);
        controller.PlayerDied(players[0]);
        Assert.Equal(1, decided);
        // The list keeps the order in which the players joined: player 0 died second, player 1
        // first. The survivor's 10 stays above the numbers of the dead.
        Assert.Equal([2, 1, 10], controller.PlayerList.Select(p => p.DeathOrder));
    }

    [Fact]
    public void ATeamIsWorthItsLivingWhereEachHasOneLife()
    {
        using var field = new Battlefield(GameMode.HardcoreDeathMatch);
        var (players, controller) = Begin(field, GameTeam.A, GameTeam.A, GameTeam.B);
        var decided = 0;
        controller.Decided += () => decided++;
        // The scores are the numbers of living tanks, two against one. A death in team A costs it
        // a point but leaves both sides standing; the only tank of team B decides the battle.
        Assert.Equal((2, 1), (field.Manager.TeamScores[GameTeam.A], field.Manager.TeamScores[GameTeam.B]));
        controller.PlayerDied(players[0]);
        field.Step();
        Assert.Equal((1, 0), (field.Manager.TeamScores[GameTeam.A], decided));
        controller.PlayerDied(players[2]);
        Assert.Equal(1, decided);
    }

    /// <summary>
    /// Places a tank per entry, 20 m apart along X, and registers it under its user id. Init comes
    /// last, so that the controller starts with all players present.
    /// </summary>
    private static (List<TankNetworkManager.Client> Players, PlayerStatsController Controller) Begin(
        Battlefield field, params GameTeam[] teams)
    {
        var players = new List<TankNetworkManager.Client>();
        foreach (var team in teams)
        {
            var tank = field.Place(new Vector3(players.Count * 20, 0, 0), team: team);
            players.Add(new TankNetworkManager.Client(tank.UserProfile!, UniqueId.Empty, UniqueId.Empty, tank, false));
            field.Manager.SpawnedOnServer.Add(tank.UserId, players[^1]);
        }
        var controller = field.Host.Scenes.Current.Add(new PlayerStatsController());
        controller.Init();
        return (players, controller);
    }
}
