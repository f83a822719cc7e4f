using System.Net;
using System.Net.Sockets;

namespace Duskroll.Tests.Rooms;

/// <summary>Garbage sent to a room's port doesn't disturb its players.</summary>
public sealed class StormTests : IDisposable
{
    private const int Datagrams = 100_000;

    private readonly Random _random = new(1);
    private readonly RoomMatch _match = new(hasSockets: true);
    private readonly RoomPlayer _ada;
    private readonly IPEndPoint _room;

    public StormTests()
    {
        _ada = _match.Join(0);
        _match.StepUntil(() => _ada.TrueTank != null && _match.Match.Count == 7);
        _match.StopBots();
        _room = new IPEndPoint(IPAddress.Loopback, _match.Room.Port.Result);
    }

    public void Dispose() => _match.Dispose();

    [Fact]
    public void RandomDatagramsDisturbNobody()
    {
        using var storm = new UdpClient(0, AddressFamily.InterNetwork);
        var datagram = new byte[1400];
        for (var sent = 0; sent < Datagrams; sent++)
        {
            var length = _random.Next(1, sent % 10 == 0 ? datagram.Length : 40);
            _random.NextBytes(datagram.AsSpan(0, length));
            // The first byte holds the packet type: this mask keeps to the valid ones.
            datagram[0] &= 0x9F;
            storm.Send(datagram.AsSpan(0, length), _room);
            if (sent % 200 != 0)
                continue;
            _match.Prolong();
            _match.Step();
        }
        PlaysOn();
    }

    /// <summary>Repeats each datagram of an accepted player with changed bytes, truncated, or unchanged.</summary>
    [Fact]
    public void MutatedDatagramsOfAPlayerDisturbNobodyElse()
    {
        using var toClient = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
        using var toRoom = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
        IPEndPoint? client = null;
        var any = new IPEndPoint(IPAddress.Any, 0);
        var port = ((IPEndPoint)toClient.Client.LocalEndPoint!).Port;
        var player = _match.AddScripted(1, relay: port);
        for (var (sent, steps) = (0, 0); sent < Datagrams; steps++)
        {
            Assert.True(steps < 60_000, $"Only {sent} datagrams");
            while (toClient.Available > 0)
            {
                var original = toClient.Receive(ref any);
                client = any;
                toRoom.Send(original, _room);
                for (var copies = steps > 100 ? 40 : 0; copies > 0; copies--, sent++)
                    toRoom.Send(Mutate(original), _room);
            }
            while (toRoom.Available > 0 && toRoom.Receive(ref any) is var answer && client != null)
                toClient.Send(answer, client);
            _match.Prolong();
            _match.Step();
            if (steps % 300 == 299 && player.Connection == null)
            {
                // The server disconnected the player, who joins again.
                player.Object.Destroy();
                player = _match.AddScripted(1, relay: port);
            }
        }
        PlaysOn();
    }

    private byte[] Mutate(byte[] datagram)
    {
        var changed = datagram[.._random.Next(1, datagram.Length + 1)];
        for (var bytes = _random.Next(4); bytes > 0; bytes--)
            changed[_random.Next(changed.Length)] = (byte)_random.Next(256);
        return changed;
    }

    /// <summary>Lost datagrams are sent again, but in real time, so this waits for real time, too.</summary>
    private void PlaysOn()
    {
        // An open place on the map.
        var start = _ada.TrueTank!.Object.Position = new Vector3(0, 0, 30);
        _match.StepUntilWorked(() =>
        {
            // Held like a key: a correction of the tank's state lets go of it.
            _ada.Steer(tank => tank.MoveDirection(-Vector2.UnitY));
            return Vector3.Distance(start, _ada.TrueTank.Object.Position) > 2;
        });
        _ada.Steer(tank => tank.MoveDirection(Vector2.Zero));
        _match.StepUntilWorked(() => Vector3.Distance(_ada.Tank!.Object.Position, _ada.TrueTank.Object.Position) < 0.2f);
    }
}
