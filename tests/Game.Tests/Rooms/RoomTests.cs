using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.Bots;
using Duskroll.Social.Chat;

namespace Duskroll.Tests.Rooms;

public sealed class RoomTests
{
    [Fact]
    public void TwoPlayersFightOneBattleWithBotsInTheFreeSeats()
    {
        using var match = new RoomMatch();
        var (ada, bob) = (match.Join(0), match.Join(1));
        match.StepUntil(() => ada.Tank != null && bob.Tank != null && match.Match.Count == 8);
        foreach (var bot in match.Room.Host.Scenes.FindAll<AIController>())
            bot.Enabled = false;
        var said = new List<InGameChatController.InGameChatMessage>();
        bob.Manager.ReceivedMessageEvent += said.Add;
        ada.Do(() => ada.Host.Scenes.Find<BattleChat>()!.PostMessage(new(ada.Tank!.UserId, InGameChatController.InGameChatMessageType.High)));

        // What one does, the other sees.
        var start = ada.Tank!.Object.Position;
        for (var i = 0; i < 60; i++)
        {
            ada.Do(() => ada.Tank.MoveDirection(Vector2.UnitY));
            match.Step();
        }
        ada.Do(() => ada.Tank.MoveDirection(Vector2.Zero));
        match.Step(60);
        Assert.True(Vector3.Distance(start, ada.Tank.Object.Position) > 5);
        Near(ada.TrueTank!, ada.Tank, 0.1f);
        Near(ada.TrueTank!, bob.Manager.TankControllerFromId(ada.Tank.UserId)!, 0.5f);
        Assert.Equal(ada.Tank.UserId, Assert.Single(said).NetworkId);

        // A shot of the player's own gun, an end, and the way back.
        var (shooter, victim) = (ada.TrueTank!, bob.TrueTank!);
        shooter.Object.Position = Vector3.Zero;
        victim.Object.Position = shooter.FireDirection * 12;
        victim.Energy = 1;
        match.Step(15);
        for (var i = 0; i < 90 && victim.IsAlive; i++)
        {
            ada.Do(() => ada.Tank.FireButtonState(true));
            match.Step();
        }
        match.Step(10);
        Assert.True(victim.IsDead && bob.Tank!.IsDead && ada.Manager.TankControllerFromId(victim.UserId)!.IsDead);
        Assert.Equal((1, 1), (shooter.UserProfile!.Stats.Kills, victim.UserProfile!.Stats.Deaths));
        match.Step(10 * 30);
        Assert.True(victim.IsAlive && bob.Tank.IsAlive);
        Near(victim, bob.Tank, 0.1f);

        match.Room.Host.Scenes.Find<GameStatus>()!.EndGame(0);
        match.StepUntilWorked(() => ada.Manager.Result != null && bob.Manager.Result != null);
        var report = Assert.Single(match.Reports);
        Assert.Equal(match.Seats.Select(seat => seat.UserId).Order(), report.Players.Select(player => player.Seat.UserId).Order());
        foreach (var player in match.Players)
        {
            var result = player.Manager.Result!;
            Assert.Equal((report.TeamA, report.TeamB, 8), (result.TeamA, result.TeamB, result.FinalScores.Count));
            Assert.Equal(ClientState.StatusType.Connected, player.Manager.ClientState.Status);
        }
        match.StepUntilWorked(() => match.Room.IsOver);
    }

    private static void Near(TankController expected, TankController actual, float distance) =>
        Assert.InRange(Vector3.Distance(expected.Object.Position, actual.Object.Position), 0, distance);
}
