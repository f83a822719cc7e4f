/*
 * Plays battles in which, every 60 steps, the state is checked and one randomly drawn seat gets a
 * player, loses its player or stays as it is. Each battle must end with a single report that names
 * no human player twice, and the final count proves that enough disconnections happened to test
 * anything.
 */
using Duskroll.Battle.Sim;

namespace Duskroll.Tests.Rooms;

/// <summary>Whole battles in which players disconnect at random; some reconnect, some don't.</summary>
public sealed class DisconnectionTests
{
    private const int Battles = 5;
    private const int Seats = 5;

    [Fact]
    public void NoGhostTankIsLeftNoSeatIsLostAndEveryMatchIsToldOnce()
    {
        // The fixed seed makes the draws repeatable. One generator serves all battles, so they
        // don't repeat each other.
        var (random, disconnections) = (new Random(4), 0);
        for (var battle = 0; battle < Battles; battle++)
        {
            using var match = new RoomMatch(seats: Seats);
            var players = new ScriptedPlayer?[Seats];
            for (var step = 0; step < 200 * 30 && match.Reports.Count == 0; step++)
            {
                match.Step();
                if (step % 60 != 0)
                    continue;
                Check(match);
                var seat = random.Next(Seats);
                // An empty seat and one whose player has no connection are treated alike: any old
                // object goes first, then a new player joins. Who was cut off stays away until the
                // seat is drawn again.
                if (players[seat] is not { Connection: not null } player)
                {
                    players[seat]?.Object.Destroy();
                    players[seat] = match.AddScripted(seat);
                    continue;
                }
                if (random.Next(2) == 0)
                    continue;
                // Half of the players leave regularly, the others lose the connection.
                disconnections++;
                if (random.Next(2) == 0)
                    player.StopClient();
                else
                    match.Match.Server!.Connections.FirstOrDefault(
                        line => match.Match.GetClient(line)?.Seat == match.Seats[seat])?.Disconnect();
            }
            match.StepUntilWorked(() => match.Room.IsOver);
            var told = Assert.Single(match.Reports).Players.Where(player => !player.Info.IsBot).Select(player => player.Info.UserId)
                .ToList();
            Assert.Equal(told.Count, told.Distinct().Count());
        }
        Assert.True(disconnections >= Battles * 8);
    }

    private static void Check(RoomMatch match)
    {
        var clients = match.Match.SpawnedOnServer.Values;
        Assert.InRange(clients.Count(client => client.IsValid), 0, 8);
        // Two players in one seat would make the counts differ, for example three players in two
        // seats.
        Assert.Equal(
            clients.Count(client => client.IsPlayer),
            clients.Where(client => client.IsPlayer).Select(client => client.Seat).Distinct().Count());
        var known = clients.Select(client => client.TankController).ToHashSet();
        Assert.All(match.Room.Host.Scenes.FindAll<TankController>(), tank => Assert.Contains(tank, known));
    }
}
