using Duskroll.Battle.Net;
using Duskroll.Battle.View.Hud;
using Duskroll.Engine.Interface;
using Duskroll.Home;
using Duskroll.LocalServer.Accounts;
using Duskroll.LocalServer.Rooms;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Tests.Accounts;
using Duskroll.Tests.Server;

namespace Duskroll.Tests.Shell;

/// <summary>The room server stops and restarts while a player is in a battle.</summary>
public sealed class RoomsAwayTests : OnlineRunTest
{
    private readonly int _fuel;

    public RoomsAwayTests()
    {
        _fuel = Kept().energy;
        GoIntoBattle();
        FramesUntil(() => Kept().energy < _fuel);
    }

    /// <summary>A battle that was lost with its server gives back what it has cost; one that ended while the player had no connection
    /// doesn't. The game may have lost the account server, too, and then asks without ending the connection of the player's other
    /// device.</summary>
    [Theory]
    [InlineData(true, false, "The battle is over. You have your fuel back.")]
    [InlineData(true, true, "The battle is over. You have your fuel back.")]
    [InlineData(false, false, "The battle is over.")]
    [InlineData(false, true, "The battle is over.")]
    public void WhoLosesHisBattleReadsWhatHasBecomeOfIt(bool isRestarted, bool losesAccounts, string expected)
    {
        SilentClient? device = null;
        if (isRestarted)
        {
            if (losesAccounts)
                Accounts.Dispose();
            Rooms.Dispose();
            Rooms = new RoomHost(Folder, Time);
            if (losesAccounts)
                Accounts = StartAccounts();
        }
        else
        {
            var battles = Kept().totalBattles;
            App.NetworkManager.LocalClient!.Connection!.Disconnect();
            if (losesAccounts)
            {
                App.GetMetagameHandlerClient().Disconnect();
                device = SilentClient.Enter(Accounts, id: Id).Line;
            }
            FramesUntil(() => Shows("Reconnect"));
            var room = Assert.Single(Rooms.Rooms.Running);
            room.Host.Post(() => room.Host.Scenes.Find<GameStatus>()!.EndGame(0));
            FramesUntil(() => Kept().totalBattles > battles);
        }
        var start = Time.GetTimestamp();
        FramesUntil(() => Shows(expected));
        // When the battle's time is up, everybody reads it.
        Assert.InRange(Time.GetElapsedTime(start).TotalSeconds, 0, 60);
        Assert.False(Shows("Reconnect") || Shows("If you leave now, you lose this battle’s rewards."));
        Assert.Equal(isRestarted ? _fuel : _fuel - 1, Kept().energy);
        Assert.Equal(0, device?.Count("account share") ?? 0);
    }

    /// <summary>Servers that come back with another version don't answer this game any more.</summary>
    [Fact]
    public void WhoseServersAreUpdatedReadsThatHisBattleIsOver()
    {
        var port = Accounts.Port;
        Accounts.Dispose();
        Rooms.Dispose();
        var start = Time.GetTimestamp();
        using (new Connector(
            static session => new ScriptedHandler(session) { Greeting = new() { ["status"] = ProtocolVersion.Refusal } }, Time, port))
            FramesUntil(() => Shows("The battle is over."));
        Assert.InRange(Time.GetElapsedTime(start).TotalSeconds, 0, 60);
        Assert.False(Shows("Reconnect") || Shows("If you leave now, you lose this battle’s rewards."));
        (Rooms, Accounts) = (new RoomHost(Folder, Time), StartAccounts());
    }

    /// <summary>The room server is still down when the player arrives at home, so that nobody can say yet whether his battle goes
    /// on.</summary>
    [Fact]
    public void FuelThatALostBattleGivesBackIsSeenAtHome()
    {
        Rooms.Dispose();
        FramesUntil(() => Shows("Leave"));
        Host.Scenes.Find<GameHud>()!.LeaveGame();
        FramesUntil(() => Host.Scenes.Find<GarageHome>() != null && App.IsMetagameConnected && !App.ScreenOverlay.IsFading());
        Assert.Equal(_fuel - 1, App.UserProfile!.Energy);
        Rooms = new RoomHost(Folder, Time);
        FramesUntil(() => App.UserProfile!.Energy == _fuel);
    }

    private bool Shows(string text) => Host.Scenes.FindAll<Label>().Exists(label => label.ActiveInScene && label.Text == text);
}
