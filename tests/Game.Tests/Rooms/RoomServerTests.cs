using System.Net;
using System.Net.NetworkInformation;
using System.Threading;
using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.LocalServer.Content;
using Duskroll.LocalServer.Rooms;
using Duskroll.Tests.Players;
using Answer = System.Threading.Tasks.Task;

namespace Duskroll.Tests.Rooms;

public sealed class RoomServerTests : IRoomAccounts
{
    /// <summary>Each battle runs on its own threads, over real sockets.</summary>
    [Fact]
    public void BattlesRunBesideOneAnother()
    {
        var time = new ManualTime();
        using var host = new Host(time);
        using var server = new RoomServer(this, time) { Wait = static _ => Answer.Delay(1) };
        var play = host.Get<GameData>().Plays[0].UniqueId;
        var seats = Enumerable.Range(0, 2).Select(_ =>
        {
            var account = SignedIn.Newcomer();
            account.publicId = UniqueId.Generate();
            return new MatchSeat(UniqueId.Generate(), account) { AccessToken = account.publicId.ToString() };
        }).ToList();
        var rooms = Answer.WhenAll(seats.Select(seat => server.Open(play, [seat], []))).GetAwaiter().GetResult();
        Assert.Equal(2, server.Count);
        Assert.Equal(2, rooms.Select(static room => room.BattleId).Distinct().Count());
        for (var i = 0; i < 2; i++)
            host.Scenes.Current.Add(new ScriptedPlayer(rooms[i].Port, seats[i].PublicId, seats[i].AccessToken!)).StartClient();
        for (var left = 1000; !host.Scenes.FindAll<ScriptedPlayer>().TrueForAll(static player => player.IsIn); left--)
        {
            Assert.True(left > 0, "Somebody wasn't let in");
            time.Advance(Clock.PhysicsDelta);
            // Waits until each battle has stepped, so that no connection times out on a busy machine.
            foreach (var (battle, frame) in server.Running.Select(static room => (room.Host.Clock, room.Host.Clock.Frame)).ToList())
                SpinWait.SpinUntil(() => battle.Frame > frame + 1);
            host.Step();
        }
        server.Dispose();
        Assert.Equal(0, server.Count);
    }

    /// <summary>Rooms listen on loopback only, unless the server is open to other machines.</summary>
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
