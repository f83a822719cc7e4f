/*
 * Destroys the joined player's enemies one by one on the server and watches the player's client:
 * only the last shot starts a flight there, and the last tank bursts when that flight's callback
 * is run.
 */
using Duskroll.Battle.Sim;
using Duskroll.Tests.Battle;

namespace Duskroll.Tests.Rooms;

public sealed class DecisionTests
{
    /// <summary>All clients show the replay of the deciding shot, and only then the last tank's explosion.</summary>
    [Fact]
    public void AllSeeTheShotThatDecides()
    {
        using var match = new RoomMatch("Last Tank Standing at Quarry Nine", seats: 1);
        var ada = match.Join(0);
        match.StepUntil(() => ada.TrueTank != null && match.Match.Count == match.Match.MaxCount);
        match.StopBots();
        var killCam = ada.Host.Scenes.Current.Add(new FlightLog());
        var enemies = match.Match.SpawnedOnServer.Values.Select(client => client.TankController!).Where(tank => tank != ada.TrueTank)
            .ToList();
        match.StepUntil(() => enemies.TrueForAll(enemy => ada.Manager.TankControllerFromId(enemy.UserId) != null));
        var bursts = 0;
        ada.Manager.TankControllerFromId(enemies[^1].UserId)!.Exploded += () => bursts++;
        // Each round first checks that the earlier shots started no flight. The last shot's flight
        // is counted after the loop.
        foreach (var enemy in enemies)
        {
            Assert.Empty(killCam.Flights);
            enemy.InflictDamage(enemy.Energy, ada.TrueTank!, new ShotDamageSource(match.Match.StandardAmmo));
            match.Step(10);
        }
        var (follows, arrive) = Assert.Single(killCam.Flights);
        Assert.Equal((false, 0), (follows, bursts));
        // The callback acts on the client's tank, so it is run inside that client's host.
        using (ada.Host.Enter())
            arrive();
        Assert.Equal(1, bursts);
    }
}
