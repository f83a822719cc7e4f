/*
 * Runs battles in a Room inside the test process, joined by the game client over loopback, and
 * checks what passes between the battle and the account. Both tests prepare the scenes, sign in,
 * open a room for the player's seat, wait for its port and then connect. The local Until helpers
 * step the room along with the client's frames, so each wait moves both sides on.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.View.Hud;
using Duskroll.Data;
using Duskroll.LocalServer.Rooms;
using Duskroll.Shell;

namespace Duskroll.Tests.Accounts;

/// <summary>The way from the account into a battle's room and back.</summary>
public sealed class RoomRoadTests : AccountServerTest
{
    [Fact]
    public void WhoFightsInARoomFindsTheResultAndWhomHeMetInHisAccount()
    {
        GameRun.Prepare(Host);
        BattleScenes.Register(Host);
        SignIn();
        var before = Kept().totalBattles;
        var seat = new MatchSeat(Profile.Id, Kept()) { AccessToken = Client.AccessToken };
        var play = Data.Plays.First(play => play.Mode.GameMode == GameMode.FreeForAll).UniqueId;
        // The other fighters are people the server knows near this seat, turned into users by
        // public id. The profile lookups at the end depend on that.
        using var room = new Room(
            play, [seat],
            [.. Server.People.Near([seat], Server.Now).Select(person => Server.FindUser(person.PublicId)!)],
            Server.Rooms, Time, seed: 1);
        Until(() => room.Port.IsCompleted);
        var manager = App.NetworkManager;
        manager.Connect("127.0.0.1", room.Port.Result);
        // Ending the battle has to wait until the player has a controller and more than two
        // objects have spawned on the client.
        Until(() => manager.LocalController != null && manager.SpawnedOnClient.Count > 2);
        room.Host.Scenes.Find<GameStatus>()!.EndGame(0);
        Until(() => manager.Result != null);
        // The account gets the result before the client.
        Assert.Equal(before + 1, Kept().totalBattles);
        // The history is read only once the room is over, not as soon as the client has its
        // result.
        Until(() => room.IsOver);
        var met = Result(Client.GetBattleHistory(Profile.PublicId))!.battleHistories![0].matchResults!.botsResults!;
        Assert.True(met.Count >= 2);
        // A missing clan name and an empty one count as equal here.
        foreach (var person in met)
        {
            var found = Result(Client.GetPublicUserProfile(person.publicId))!;
            Assert.Equal(
                (person.result!.nickname, person.result.clanName ?? "", person.result.flagId),
                (found.name, found.clanName ?? "", found.countryFlagId));
        }

        void Until(Func<bool> condition) => FramesUntil(() =>
        {
            room.Step();
            return condition();
        });
    }

    /// <summary>The client was restarted and led straight back into the battle, or the player had left another one, which was lost when
    /// this one began. In both cases the client shows the cup run's current score.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void HowARunStandsIsKnownInItsBattle(bool hadLeftAnother)
    {
        GameRun.Prepare(Host);
        BattleScenes.Register(Host);
        SignIn();
        var play = Data.Plays.First(static play => play.Mode.Tournament != null);
        var cup = play.Mode.Tournament!.UniqueId;
        // This client-side run has 5 wins and sets no losses, while the account's run below has 5
        // and 1. Expecting (5, 1) therefore shows that the account's score replaced it.
        if (hadLeftAnother)
            Profile.Tournaments = new() { tournaments = [new() { tournamentId = cup, isInTournament = true, currentWins = 5 }] };
        Change(player => player.Account.Cups.Add(new() { tournamentId = cup, isInTournament = true, currentWins = 5, currentLoses = 1 }));
        using var room = new Room(
            play.UniqueId, [new MatchSeat(Profile.Id, Kept()) { AccessToken = Client.AccessToken }], [], Server.Rooms, Time, seed: 1);
        Until(() => room.Port.IsCompleted);
        App.NetworkManager.Connect("127.0.0.1", room.Port.Result);
        Until(static () => App.NetworkManager.LocalController != null);
        Settle();
        // If the run is missing, both values are null and the comparison fails instead of
        // throwing.
        var run = Profile.Tournaments?.tournaments?.Find(run => run.tournamentId == cup);
        Assert.Equal((5, 1), (run?.currentWins, run?.currentLoses));
        Assert.Equal("If you leave now, you lose this tournament battle.", HandleLeaveGameMessage.GetMessage(App.NetworkManager));

        void Until(Func<bool> condition) => FramesUntil(() =>
        {
            room.Step();
            return condition();
        });
    }
}
