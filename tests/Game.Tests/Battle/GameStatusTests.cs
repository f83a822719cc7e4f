/*
 * Checks the match clock on a simulated field: how it counts through the wait and the match, when
 * inputs open, when the end is announced, and in what order scores reach the overlay. Each test
 * gets its own field with a status in its current scene, starts a match through SetupGame, steps
 * the field by hand where time matters, and reads the outcome from the manager and the overlay's
 * records. The last test also carries written state over to a second field that plays the client.
 */
using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Tests.Battle;

public sealed class GameStatusTests : IDisposable
{
    private readonly Battlefield _field = new();
    private readonly GameStatus _status;

    public GameStatusTests() => _status = _field.Host.Scenes.Current.Add(new GameStatus());

    private TankNetworkManager Manager => _field.Manager;

    public void Dispose() => _field.Dispose();

    [Fact]
    public void TheClockRunsThroughTheWaitAndTheMatch()
    {
        _field.Step();
        Assert.True(Manager.StopRegisteringInputs);
        _status.SetupGame(new GameRulesInfo(GameMode.DeathMatch, 20, 3));
        _field.Step();
        // The clock starts at 20 + 3 = 23 and shows whole seconds rounded down, so one step later
        // it reads 22. Inputs stay stopped for the 3 seconds of waiting.
        Assert.Equal((22, true, false), (_status.GameTime, Manager.StopRegisteringInputs, _status.IsGameRolling()));
        _field.StepSeconds(3.1f);
        Assert.Equal((19, false, true), (_status.GameTime, Manager.StopRegisteringInputs, _status.IsGameRolling()));
        // Just over 22.8 of the 23 seconds are now gone. The display already says 0 while a
        // fraction remains, so a shown 0 does not mean that the match has ended.
        _field.StepSeconds(19.7f);
        Assert.Equal((0, 0), (_status.GameTime, _field.Hud.Ends));
        _field.StepSeconds(0.3f);
        Assert.Equal(1, _field.Hud.Ends);
        _field.StepSeconds(5);
        Assert.Equal(1, _field.Hud.Ends);
    }

    [Fact]
    public void TheOverlayShowsEachSecondOnce()
    {
        _status.SetupGame(new GameRulesInfo(GameMode.DeathMatch, 60, 0));
        _status.SimulateNetwork();
        // Frames of 0.017 do not divide a second evenly, yet 60 down to 0 must arrive as exactly
        // 61 entries, without gaps or repeats.
        while (_field.Hud.Ends == 0)
            _field.StepFrame(0.017f);
        Assert.Equal(Enumerable.Range(0, 61).Reverse(), _field.Hud.Times);
    }

    [Fact]
    public void AMatchCanBeCutShort()
    {
        _status.SetupGame(new GameRulesInfo(GameMode.DeathMatch, 60, 0));
        // The 3 seconds replace the 60 that were left: nothing has ended after 2.9, but it has
        // after 3.1.
        _status.EndGame(3);
        _field.StepSeconds(2.9f);
        Assert.Equal(0, _field.Hud.Ends);
        _field.StepSeconds(0.2f);
        Assert.Equal(1, _field.Hud.Ends);
    }

    [Fact]
    public void TheOverlayHearsOfTheLastSecond()
    {
        var tank = _field.Place(default);
        Manager.SpawnedOnServer.Add(
            tank.UserId, new TankNetworkManager.Client(tank.UserProfile!, UniqueId.Empty, UniqueId.Empty, tank, false));
        _status.SetupGame(new GameRulesInfo(GameMode.DeathMatch, 60, 0));
        _status.SimulateNetwork();
        tank.UserProfile!.Stats.Score = 40;
        // The score changed after the last network pass and no step follows, so ending at once
        // must itself bring the 40 to the overlay.
        _status.EndGame(0);
        Assert.Equal([40], _field.Hud.Scores.Select(s => s.Score));
    }

    [Fact]
    public void TheBestComesFirst()
    {
        (int Score, int Kills, int Deaths)[] stats = [(10, 1, 0), (30, 2, 1), (30, 2, 0), (30, 3, 5), (30, 2, 0)];
        foreach (var (score, kills, deaths) in stats)
        {
            var tank = _field.Place(new Vector3(0, 0, 20 * Manager.SpawnedOnServer.Count));
            var own = tank.UserProfile!.Stats;
            (own.Score, own.Kills, own.Deaths) = (score, kills, deaths);
            Manager.SpawnedOnServer.Add(
                tank.UserId, new TankNetworkManager.Client(tank.UserProfile, UniqueId.Empty, UniqueId.Empty, tank, false));
        }
        Manager.TeamScores[GameTeam.B] = 7;
        _status.SetupGame(new GameRulesInfo(GameMode.DeathMatch, 60, 10));
        var state = new NetworkWriter();
        _status.WriteState(state, initial: false);
        Assert.Equal(24 + (14 * 5), state.Length);

        // A client shows the server's clock, and accepts no inputs before it has received the time.
        using var client = new Battlefield();
        client.Manager.OfflineMode = false;
        var follower = client.Host.Scenes.Current.Add(new GameStatus());
        client.Step();
        follower.ReadState(new NetworkReader(state), initial: true);
        client.Step();
        Assert.True(client.Manager.StopRegisteringInputs);
        follower.ReadState(new NetworkReader(state), initial: false);
        // Higher score wins, then more kills, then fewer deaths. Players 2 and 4 are equal in all
        // three and keep the order in which they were added.
        Assert.Equal([3, 2, 4, 1, 0], client.Hud.Scores.Select(s => s.PlayerId));
        Assert.Equal((70, 7), (follower.GameTime, client.Manager.TeamScores[GameTeam.B]));
        // A client's own changes do not count: the time returns to the received 60 + 10 = 70, and
        // its EndGame announces nothing.
        follower.GameTime = 5;
        follower.EndGame(0);
        client.StepSeconds(1);
        Assert.Equal((70, 0, true), (follower.GameTime, client.Hud.Ends, client.Manager.StopRegisteringInputs));
    }
}
