using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.LocalServer.Rooms;
using Duskroll.Shell;

namespace Duskroll.Tests.Accounts;

/// From the account into a room's battle and back.
public sealed class RoomRoadTests : AccountServerTest
{
    [Fact]
    public void WhoIsSignedInFightsInARoomAndFindsTheResultInTheAccount()
    {
        GameRun.Prepare(Host);
        BattleScenes.Register(Host);
        SignIn();
        var before = Kept().totalBattles;
        using var room = new Room(Data.Plays.First(play => play.Mode.GameMode == GameMode.FreeForAll).UniqueId, [new MatchSeat(Profile.Id, Kept()) { AccessToken = Client.AccessToken }], Server.Rooms, Time, seed: 1);
        Until(() => room.Port.IsCompleted);
        var manager = App.NetworkManager;
        manager.Connect("127.0.0.1", room.Port.Result);
        Until(() => manager.LocalController != null);
        room.Host.Scenes.Find<GameStatus>()!.EndGame(0);
        Until(() => manager.Result != null);
        // The account hears of it first.
        Assert.Equal(before + 1, Kept().totalBattles);
        Until(() => room.IsOver);

        void Until(Func<bool> condition) => FramesUntil(() =>
        {
            room.Step();
            return condition();
        });
    }
}
