using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.LocalServer.Rooms;
using Duskroll.Shell;

namespace Duskroll.Tests.Accounts;

/// <summary>From the account into a room's battle and back.</summary>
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
        using var room = new Room(
            play, [seat],
            [.. Server.People.Near([seat], Server.Now).Select(person => Server.FindUser(person.PublicId)!)],
            Server.Rooms, Time, seed: 1);
        Until(() => room.Port.IsCompleted);
        var manager = App.NetworkManager;
        manager.Connect("127.0.0.1", room.Port.Result);
        Until(() => manager.LocalController != null && manager.SpawnedOnClient.Count > 2);
        room.Host.Scenes.Find<GameStatus>()!.EndGame(0);
        Until(() => manager.Result != null);
        // The account hears of it first.
        Assert.Equal(before + 1, Kept().totalBattles);
        Until(() => room.IsOver);
        var met = Result(Client.GetBattleHistory(Profile.PublicId))!.battleHistories![0].matchResults!.botsResults!;
        Assert.True(met.Count >= 2);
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
}
