/*
 * Runs real room servers and checks that battles run side by side, that a room can be disposed
 * while it opens, on which address it listens, and that unreached rooms are logged once. Tests on
 * a ManualTime wrap the server with Await, so that rooms wait on that clock and an advance holds
 * until they have nearly caught up. Their loops advance the clock by one physics step per turn and
 * count down to a limit, so a hang fails instead of running on. The address test uses the system's
 * time and only awaits the opening.
 */
using System.Collections.Concurrent;
using System.Net;
using System.Net.NetworkInformation;
using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.LocalServer.Content;
using Duskroll.LocalServer.Rooms;
using Duskroll.Tests.Players;
using Answer = System.Threading.Tasks.Task;

namespace Duskroll.Tests.Rooms;

public sealed class RoomServerTests
{
    private readonly AcceptingAccounts _accounts = new();

    /// <summary>Each battle runs on its own threads, over real sockets.</summary>
    [Fact]
    public void BattlesRunBesideOneAnother()
    {
        var time = new ManualTime();
        using var host = new Host(time);
        // Await comes before the first Open, so the rooms wait on this clock from their start. The
        // server is declared after the host and is therefore disposed before it.
        using var server = time.Await(new RoomServer(_accounts, time));
        var play = host.Get<GameData>().Plays[0].UniqueId;
        var seats = Enumerable.Range(0, 2).Select(_ =>
        {
            var account = SignedIn.Newcomer();
            account.publicId = UniqueId.Generate();
            return new MatchSeat(UniqueId.Generate(), account) { AccessToken = account.publicId.ToString() };
        }).ToList();
        // Both openings start before either is awaited. WhenAll keeps the order of the seats, so
        // rooms[i] belongs to seats[i] below.
        var rooms = Answer.WhenAll(seats.Select(seat => server.Open(play, [seat], []))).GetAwaiter().GetResult();
        Assert.Equal(2, server.Count);
        Assert.Equal(2, rooms.Select(static room => room.BattleId).Distinct().Count());
        for (var i = 0; i < 2; i++)
            host.Scenes.Current.Add(new ScriptedPlayer(rooms[i].Port, seats[i].PublicId, seats[i].AccessToken!)).StartClient();
        for (var left = 1000; !host.Scenes.FindAll<ScriptedPlayer>().TrueForAll(static player => player.IsIn); left--)
        {
            Assert.True(left > 0, "Somebody wasn't let in");
            time.Advance(Clock.PhysicsDelta);
            host.Step();
        }
        // Disposed early, so that the count can be checked. The using disposes the server a second
        // time, which it has to bear.
        server.Dispose();
        Assert.Equal(0, server.Count);
    }

    /// <summary>A server may end while a battle is being opened. That is no error.</summary>
    [Fact]
    public void ABattleIsCalledOffWhileItIsBeingOpened()
    {
        using var host = new Host();
        var room = new Room(host.Get<GameData>().Plays[0].UniqueId, [], [], _accounts, new ManualTime(), seed: 1);
        room.Dispose();
        Assert.True(room.Port.IsCanceled);
    }

    /// <summary>Rooms listen on loopback only, unless the server is open to other machines. Then a firewall lets their ports in.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Answer OnlyAnOpenRoomIsThereForOtherMachines(bool isOpen)
    {
        using var server = new RoomServer(_accounts, TimeProvider.System, isOpen);
        var room = await server.Open(GameContent.Read().Plays[0].UniqueId, [], []);
        // The query is lazy: it runs inside Assert.Single, while the server still holds the port.
        var listening = IPGlobalProperties.GetIPGlobalProperties().GetActiveUdpListeners().Where(place => place.Port == room.Port);
        Assert.Equal(isOpen ? IPAddress.Any : IPAddress.Loopback, Assert.Single(listening).Address);
        Assert.Equal(isOpen, room.Port is >= 8100 and <= 8999);
    }

    /// <summary>The firewall lets no UDP in. The operator reads it once, not for each battle.</summary>
    [Fact]
    public async Answer AServerWhoseRoomsNobodyReachesSaysSoOnce()
    {
        var (time, warnings, battles) = (new ManualTime(), new ConcurrentQueue<string>(), new List<UniqueId>());
        using var server = time.Await(new RoomServer(_accounts, time, isOpen: true));
        // The log is static and rooms write to it from their own threads, hence the concurrent
        // queue, and the filter by battle id below.
        Log.Written += Keep;
        for (var battle = 0; battle < 2; battle++)
        {
            battles.Add((await server.Open(
                GameContent.Read().Plays[0].UniqueId, [new MatchSeat(UniqueId.Generate(), SignedIn.Newcomer())], [])).BattleId);
            for (var left = 10_000; server.Count > 0; left--)
            {
                Assert.True(left > 0, "The room stays open");
                time.Advance(Clock.PhysicsDelta);
            }
        }
        Log.Written -= Keep;
        Assert.Single(warnings, warning => battles.Exists(battle => warning.StartsWith($"No player has reached battle {battle}")));

        void Keep(Log.Level level, string text) => warnings.Enqueue(text);
    }
}
