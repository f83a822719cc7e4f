using Duskroll.Battle.Net;
using Duskroll.Battle.Net.Messages;
using Duskroll.Battle.Sim;
using Duskroll.Battle.View.Hud;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Multiplayer;
using HudTexts = Duskroll.Battle.Texts;

namespace Duskroll.Tests.Rooms;

/// <summary>Players who ask for their first tank late in a battle. They may have connected long before that.</summary>
public sealed class LatecomerTests
{
    [Theory]
    [InlineData(false, 33, true)]
    [InlineData(false, 29, false)]
    [InlineData(true, 33, true)]
    [InlineData(true, 29, false)]
    public void TheFirstTankIsGivenUntilShortlyBeforeTheEnd(bool satDown, int left, bool isGiven)
    {
        using var match = new RoomMatch();
        match.AddScripted(0).Plays = false;
        match.StepUntil(() => match.Match.PlayersCount == 1);
        var late = satDown ? SitDown(match, 1) : null;
        match.Room.Host.Scenes.Find<GameStatus>()!.GameTime = left;
        if (late == null)
            match.AddScripted(1);
        else
            TakeTank(late);
        match.Step(60);
        Assert.Equal(isGiven ? 2 : 1, match.Match.PlayersCount);
    }

    /// <summary>An additional life could decide the battle, so a late player takes over a living bot of the own team, or gets no
    /// tank.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void InModesWithOneLifeALatePlayerTakesOverABot(bool isOneLeft)
    {
        using var match = new RoomMatch("No Way Back at Quarry Nine", seats: 3);
        match.AddScripted(0).Plays = false;
        match.AddScripted(1).Plays = false;
        match.StepUntil(() => match.Match.PlayersCount == 2);
        var late = SitDown(match, 2);
        match.StepUntil(() => match.Match is { Count: 8, StatsController.IsFilling: false });
        match.StopBots();
        var first = Tanks().First(tank => match.Match.SpawnedOnServer[tank.UserId].Seat == match.Seats[0]);
        var (mates, enemy) =
            (Tanks().Where(tank => tank.Team == first.Team && tank != first).ToList(), Tanks().First(tank => tank.Team != first.Team));
        foreach (var mate in mates.Skip(isOneLeft ? 1 : 0))
            mate.InflictDamage(mate.Energy, enemy, null);
        var lives = Tanks().Count(static tank => tank.IsAlive);
        TakeTank(late);
        match.Step(60);
        Assert.Equal((isOneLeft ? 3 : 2, lives), (match.Match.PlayersCount, Tanks().Count(static tank => tank.IsAlive)));

        IEnumerable<TankController> Tanks() =>
            match.Match.SpawnedOnServer.Values.Where(static client => client.IsValid).Select(static client => client.TankController!);
    }

    /// <summary>A client that loads too slowly to get a tank says that the match is over, and doesn't try to reconnect.</summary>
    [Fact]
    public void ASlowClientSaysThatTheMatchIsOver()
    {
        using var match = new RoomMatch();
        match.AddScripted(0).Plays = false;
        match.StepUntil(() => match.Match.PlayersCount == 1);
        var late = match.Join(1, static line => new PoorLine(line, Host.Current.Clock.Source, seed: 5)
        {
            Delay = TimeSpan.FromMilliseconds(100), Jitter = TimeSpan.FromMilliseconds(20), Loss = 0.05f,
        });
        match.StepUntil(() => late.Results.Count > 0);
        match.Room.Host.Scenes.Find<GameStatus>()!.GameTime = 20;
        match.StepUntil(() => late.Host.Scenes.Find<GameErrorPopup>() is { Active: true }, 10);
        Assert.Contains(
            late.Host.Scenes.Find<GameErrorPopup>()!.GetAllBelow<Label>(), static label => label.Text == HudTexts.MatchOver);
        Assert.False(late.Manager.ClientState.CanReconnect);
    }

    /// <summary>A player who has watched the battle gets no tank, since watching would allow joining only battles that are going
    /// well.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WatchingFirstForfeitsTheTank(bool wantsTank)
    {
        using var match = new RoomMatch();
        var ada = match.Join(0);
        match.StepUntil(() => match.Match.PlayersCount == 1);
        var late = SitDown(match, 1);
        late.LocalClient!.Ready();
        match.Step(5 * 30);
        Assert.False(SeesSomething());

        // After some seconds the client may watch, to the end of the battle.
        match.StepUntil(SeesSomething, 10);
        var hasSeenEnd = false;
        late.LocalClient.Handle(BattleMessages.BattleFinished, _ => hasSeenEnd = true);
        if (wantsTank)
            TakeTank(late);
        match.Step(60);
        Assert.Equal(1, match.Match.PlayersCount);
        match.Room.Host.Scenes.Find<GameStatus>()!.EndGame(0);
        match.StepUntilWorked(() => ada.Manager.Result != null);
        match.Step(60);
        Assert.Equal(!wantsTank, hasSeenEnd);

        bool SeesSomething() => match.Logged.Exists(static line => line.Contains("can't be spawned", StringComparison.Ordinal));
    }

    /// <summary>Connects a player who doesn't ask for a tank yet.</summary>
    private static ScriptedPlayer SitDown(RoomMatch match, int seat)
    {
        var player = match.AddScripted(seat, joins: false);
        match.StepUntil(() => player.Connection != null);
        var isIn = false;
        player.LocalClient!.Handle(BattleMessages.Join, _ => isIn = true);
        player.Connection!.Send(BattleMessages.Join, new JoinMessage { UserPublicId = match.Seats[seat].PublicId });
        match.StepUntil(() => isIn);
        return player;
    }

    private static void TakeTank(ScriptedPlayer player)
    {
        player.LocalClient!.Ready();
        player.LocalClient.AddPlayer();
    }
}
