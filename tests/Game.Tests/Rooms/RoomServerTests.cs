using System.Net;
using System.Net.NetworkInformation;
using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.LocalServer.Content;
using Duskroll.LocalServer.Rooms;
using Duskroll.Tests.Players;
using Answer = System.Threading.Tasks.Task;

namespace Duskroll.Tests.Rooms;

public sealed class RoomServerTests : IRoomAccounts
{
    /// <summary>In real time, as on a server.</summary>
    [Fact]
    public void BattlesRunBesideOneAnother()
    {
        using var host = new Host();
        using var server = new RoomServer(this, TimeProvider.System);
        var play = host.Get<GameData>().Plays[0].UniqueId;
        var seats = Enumerable.Range(0, 2).Select(_ =>
        {
            var account = SignedIn.Newcomer();
            account.publicId = UniqueId.Generate();
            return new MatchSeat(UniqueId.Generate(), account) { AccessToken = account.publicId.ToString() };
        }).ToList();
        var rooms = seats.ConvertAll(seat => server.Open(play, [seat], []));
        Until(() => rooms.TrueForAll(room => room.IsCompleted));
        Assert.Equal(2, server.Count);
        Assert.Equal(2, rooms.Select(room => room.Result.BattleId).Distinct().Count());
        for (var i = 0; i < 2; i++)
            host.Scenes.Current.Add(new ScriptedPlayer(rooms[i].Result.Port, seats[i].PublicId, seats[i].AccessToken!)).StartClient();
        Until(() => host.Scenes.FindAll<ScriptedPlayer>().TrueForAll(player => player.IsIn));
        server.Dispose();
        Assert.Equal(0, server.Count);

        void Until(Func<bool> condition)
        {
            for (var left = 12_000; !condition(); left--)
            {
                Assert.True(left > 0, "What was waited for did not come");
                host.WaitForWork(TimeSpan.FromMilliseconds(5));
                host.Step();
            }
        }
    }

    /// <summary>Others on the same network see nothing of who plays alone.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Answer OnlyAnOpenRoomIsThereForOtherMachines(bool isOpen)
    {
        using var server = new RoomServer(this, TimeProvider.System, isOpen);
        var room = await server.Open(GameContent.Read().Plays[0].UniqueId, [], []);
        var listening = IPGlobalProperties.GetIPGlobalProperties().GetActiveUdpListeners().Where(place => place.Port == room.Port);
        Assert.Equal(isOpen ? IPAddress.Any : IPAddress.Loopback, Assert.Single(listening).Address);
    }

    System.Threading.Tasks.Task<bool> IRoomAccounts.Pay(UniqueId userId, UniqueId battleId, int gold, string what) =>
        Answer.FromResult(true);

    Answer IRoomAccounts.SpendFuel(UniqueId userId, UniqueId playDataId, UniqueId battleId) => Answer.CompletedTask;

    Answer IRoomAccounts.Fall(UniqueId userId, UniqueId battleId) => Answer.CompletedTask;

    Answer IRoomAccounts.Leave(UniqueId userId, UniqueId battleId, UsedStock used) => Answer.CompletedTask;

    Answer IRoomAccounts.Report(MatchReport report) => Answer.CompletedTask;
}
