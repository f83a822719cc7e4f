/*
 * Sets up a room server, an account server and a game that share one folder and one clock, and
 * leaves the game at home. The constructor starts the servers, prepares the account through Kept
 * and only then starts the client, so derived tests begin with a finished sign-in. Later changes
 * to the account go through Kept too, and FramesUntil runs the game until it has caught up. The
 * remaining helpers lead the game into a battle, out of it and over a new connection.
 */
using Duskroll.Battle.Entry;
using Duskroll.Battle.Entry.Windows;
using Duskroll.Battle.Net;
using Duskroll.Battle.View.Hud;
using Duskroll.Core;
using Duskroll.Data;
using Duskroll.Home;
using Duskroll.LocalServer.Accounts;
using Duskroll.LocalServer.Content;
using Duskroll.LocalServer.Rooms;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Shell;
using Duskroll.Tests.Accounts;
using Duskroll.Tests.Core;
using Duskroll.Tests.Rooms;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Shell;

/// <summary>A whole run of the game that has arrived at home, with an account server and a separate room server.</summary>
public abstract class OnlineRunTest : RunTest
{
    /// <summary>
    /// Read once, at the first use, and shared by the tests that follow, so a test that changed it
    /// would affect later ones.
    /// </summary>
    private static readonly Lazy<GameData> _data = new(GameContent.Read);

    /// <summary>
    /// Held for the whole test, so that an account server started again gets the number the game
    /// already knows.
    /// </summary>
    private readonly ReservedPort _port = new();

    protected OnlineRunTest()
    {
        Rooms = new RoomHost(Folder, Time);
        Time.Await(Rooms.Rooms);
        Accounts = StartAccounts();
        Kept(player =>
        {
            player.User.finishedTutorial = true;
            player.AddBattle();
            // Runs inside the base constructor: field initializers of the derived class are done,
            // but its constructor's body isn't.
            Prepare(player);
        });
        StartGame(Host, Id);
        FramesUntil(() => Host.Scenes.Find<GarageHome>() != null && !App.ScreenOverlay.IsFading());
    }

    protected UniqueId Id { get; } = UniqueId.Generate();

    /// <summary>
    /// A test may put another server here or in Accounts. Dispose ends only the one that is set
    /// last.
    /// </summary>
    protected RoomHost Rooms { get; set; }

    protected AccountServer Accounts { get; set; }

    /// <summary>The port that games connect to.</summary>
    protected virtual int Port => Accounts.Port;

    /// <summary>
    /// The port is given back only after the account server that listens on it has stopped.
    /// </summary>
    public override void Dispose()
    {
        Accounts.Dispose();
        Rooms.Dispose();
        _port.Dispose();
        base.Dispose();
    }

    /// <summary>Changes the player's account before the game starts.</summary>
    protected virtual void Prepare(Player player)
    {
    }

    /// <summary>Starts a client for a player. Its frames wait for the account server's answers.</summary>
    protected void StartGame(Host game, UniqueId id)
    {
        // App stands for the game that was entered, so this must come before the calls below when
        // a test runs several games.
        using var _ = game.Enter();
        GameRun.Start(game);
        App.GetMetagameHandlerClient().AwaitAnswers();
        App.UseEnvironment(new AppEnvironment { _url = "127.0.0.1", _port = Port, GUID = id.ToString() });
    }

    /// <summary>Signs the player in again, over a connection that can lose answers.</summary>
    private protected Relay ConnectOverRelay()
    {
        // The former profile is remembered before the sign-in, because a different object is the
        // sign that the new one has arrived.
        var (line, former) = (new Relay(Accounts.Port), App.UserProfile);
        App.UseEnvironment(new AppEnvironment { _url = "127.0.0.1", _port = line.Port, GUID = Id.ToString() });
        App.ResyncServer();
        FramesUntil(() => App.UserProfile != former && App.IsMetagameConnected);
        return line;
    }

    protected void GoIntoBattle()
    {
        App.ScreenManager!.StartBattle.NextBattle(takesAdvice: false);
        FramesUntil(() => App.NetworkManager.LocalController != null);
    }

    protected void EndBattle()
    {
        var room = Assert.Single(Rooms.Rooms.Running);
        // Posted to the room's own host instead of being called from the test; the result then has
        // to travel to the game.
        room.Host.Post(() => room.Host.Scenes.Find<GameStatus>()!.EndGame(0));
        FramesUntil(() => App.NetworkManager.Result != null);
    }

    protected void LeaveResults()
    {
        FramesUntil(() => Host.Scenes.Find<MachResultScreen>() is { Continue: not null });
        Host.Scenes.Find<MachResultScreen>()!.Continue!();
        Host.Scenes.Find<BattleResultsWindow>()!.Continue!();
    }

    /// <summary>Starts an account server, always on the same port.</summary>
    protected AccountServer StartAccounts() => new(
        _data.Value, Time, Path.Combine(Folder, AccountServer.FileName), _port.Number,
        rooms: accounts => new RemoteRooms(accounts, Folder));

    /// <summary>
    /// Runs the change on the account server and blocks until it is done, so the next line can rely
    /// on it. Without a change it only reads. An exception in the change reaches the test.
    /// </summary>
    protected UserProfile Kept(Action<Player>? change = null)
    {
        LeaveContext();
        return Accounts.Use(Id, player =>
        {
            change?.Invoke(player);
            return player.User;
        }).AsTask().GetAwaiter().GetResult();
    }
}
