/*
 * A seeded random player works the real game through its input devices while the account server is
 * stopped and started on the same port and database. The test alternates Play, which acts and runs
 * frames, with outages and a time to recover, then brings the player home with Leave and checks in
 * AssertAtHome that nothing holds him up. Pass runs each single frame and gives the server threads
 * real time where the game depends on them. Morning and Evening run the same test with different
 * seeds.
 */
using Duskroll.Battle.Entry.Windows;
using Duskroll.Battle.Net;
using Duskroll.Battle.View.Hud;
using Duskroll.Data;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Tests.Web;
using Duskroll.Engine.Web;
using Duskroll.Home;
using Duskroll.LocalServer.Accounts;
using Duskroll.LocalServer.Content;
using Duskroll.LocalServer.Rooms;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Shell;
using Duskroll.Tests.Accounts;
using Duskroll.Tests.Core;
using Duskroll.Tests.Rooms;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Shell;

/// <summary>A monkey test: a player with everything unlocked presses random buttons for half an hour, while the account server stops and
/// restarts every few minutes.</summary>
public abstract class BadServerTests(int seed) : RunTest
{
    /// <summary>
    /// Seconds of game time in a frame. Play(150) therefore takes 300 frames, far faster than real
    /// time, which is why Pass has to wait for the servers now and then.
    /// </summary>
    private const float FrameTime = 0.5f;

    /// <summary>Seconds; longer than the longest retry delay with an attempt.</summary>
    private const float TimeToRecover = 60;

    private readonly GameData _data = GameContent.Read();
    private readonly Random _random = new(seed);
    /// <summary>
    /// Held for the whole test, so that a restarted server is found under the address that the game
    /// was given at the start.
    /// </summary>
    private readonly ReservedPort _port = new();
    private AccountServer? _server;

    /// <summary>
    /// The server is null if the test ends during an outage. It stops before its port is given up,
    /// and the base class cleans up last.
    /// </summary>
    public override void Dispose()
    {
        _server?.Dispose();
        _port.Dispose();
        base.Dispose();
    }

    [Fact]
    public void NoHalfHourWithABadServerLeavesThePlayerStuck()
    {
        Host.Put<Browser>(new RecordingBrowser());
        StartServer();
        var id = UniqueId.Generate();
        // The account is made and filled before the game starts, and the call blocks until that is
        // done, so the first sign-in already finds a veteran.
        _server!.Use(id, player =>
        {
            Veteran.Become(player);
            return true;
        }).AsTask().GetAwaiter().GetResult();
        App.UseEnvironment(new AppEnvironment { _url = "127.0.0.1", _port = _port.Number });
        // Has the game sign in to the prepared account instead of asking for a new one. The end of
        // the test checks that it is still the same.
        App.Env.GUID = id.ToString();
        GameRun.Start(Host);
        FramesUntil(() => App.State == App.AppState.Menus && App.IsMetagameConnected);

        var (battles, cuts) = (0, 0);
        // Eight rounds begin at minutes 0, 4, 8 and so on up to 28. Those at 0, 12 and 24 keep
        // their server, which leaves five cuts.
        for (var minute = 0; minute < 32; minute += 4)
        {
            Play(150, ref battles);
            // The stops follow a fixed plan, since the number of random draws before depends on the machine's speed.
            if (minute % 12 != 0)
            {
                _server!.Dispose();
                _server = null;
                cuts++;
                // The outage lasts 5 to 89 seconds of game time, as the upper bound is exclusive.
                Play(_random.Next(5, 90), ref battles);
                StartServer();
            }
            Play(TimeToRecover, ref battles);
            Leave();
            AssertAtHome(minute);
        }
        // A run in which hardly anything happened would pass all the checks above, so at least
        // three battles and three cuts are required.
        Assert.True(battles > 2 && cuts > 2, $"{battles} battles and {cuts} cuts say little");
        Assert.Equal(id, App.UserProfile!.Id);
        Assert.True(
            !Logged.Exists(line => line.StartsWith("Error", StringComparison.Ordinal)),
            string.Join('\n', Logged.Where(line => line.StartsWith("Error", StringComparison.Ordinal)).Distinct().Take(5)));
    }

    /// <summary>
    /// Opens the same database file each time, so accounts outlive a restart. The room server is
    /// made anew with each account server.
    /// </summary>
    private void StartServer() => _server = new AccountServer(
        _data, Time, Path.Combine(Folder, "accounts.db"), _port.Number, rooms: accounts => Time.Await(new RoomServer(accounts, Time)));

    /// <summary>
    /// Adds to battles only when a frame leads from another state into a battle, so a long battle
    /// counts once. The length is measured on the game's clock.
    /// </summary>
    private void Play(float seconds, ref int battles)
    {
        for (var end = Host.Clock.UnscaledTime + seconds; Host.Clock.UnscaledTime < end;)
        {
            var before = App.State;
            if (_random.Next(2) == 0)
                Act();
            Pass();
            if (before != App.AppState.Battle && App.State == App.AppState.Battle)
                battles++;
        }
    }

    /// <summary>Runs a frame, and waits in real time while the servers' threads work for the game.</summary>
    private void Pass()
    {
        // While a connection is open or in the making, game time would outrun the server threads.
        // Matchmaking gets a longer wait, up to 20 ms, and frames that need neither get none.
        if (!App.IsMetagameConnected || Host.Get<StatusScreens>().Connecting > 0)
            Host.WaitForWork(TimeSpan.FromMilliseconds(1));
        else if (App.ScreenManager is { } menus && menus.IsOnTop(menus.JoinMatch))
            Host.WaitForWork(TimeSpan.FromMilliseconds(20));
        Frame(FrameTime);
    }

    /// <summary>
    /// Does at most one thing per call. In a battle, one call in three leaves it; otherwise the
    /// player may ask for the next battle, press Escape in one case of eight, or click a button.
    /// </summary>
    private void Act()
    {
        if (App.State == App.AppState.Battle && _random.Next(3) == 0)
        {
            Host.Scenes.Find<GameHud>()?.LeaveGame();
            return;
        }
        if (_random.Next(100) == 0 && App.State == App.AppState.Menus && !App.Instance.ChangingScene)
        {
            App.ScreenManager?.StartBattle.NextBattle(takesAdvice: false);
            return;
        }
        var devices = Host.Get<Devices>();
        var buttons = Host.Scenes.FindAll<Button>().FindAll(button => button.Placement.IsInteractable && !LeadsAway(button));
        if (_random.Next(8) == 0)
        {
            devices.Post(InputEvent.KeyDown(Key.Escape));
            devices.Post(InputEvent.KeyUp(Key.Escape));
        }
        else if (buttons.Count > 0)
        {
            // Starts a battle now and then.
            var battle = _random.Next(60) == 0 ? buttons.Find(b => b.GetAbove<HomeBottonBarWindow>() != null) : null;
            var button = battle ?? buttons[_random.Next(buttons.Count)];
            // The click is sent to a place on the screen, not to the button itself, so whatever
            // lies on top there receives it.
            var at = button.Placement.GetBounds().Centre;
            // The question whether to quit the game may cover the button.
            if (Host.Scenes.FindAll<Button>().Exists(other => EndsTheGame(other) && other.Placement.GetBounds().Contains(at)))
                return;
            devices.Post(InputEvent.MouseDown(at));
            devices.Post(InputEvent.MouseUp(at));
        }
    }

    /// <summary>True for buttons that quit the game or start a battle. They are pressed more rarely, since this test is about the
    /// menus.</summary>
    private static bool LeadsAway(Button button) => App.State != App.AppState.Battle
        && (EndsTheGame(button)
            || (button is MainButton
                && (button.GetAbove<HomeBottonBarWindow>() != null || button.GetAbove<LevelSelectController>() != null)));

    /// <summary>
    /// Such a button is known by its label only. In a battle the answer is false, so leaving there
    /// stays allowed.
    /// </summary>
    private static bool EndsTheGame(Button button) => App.State != App.AppState.Battle
        && button.GetAllBelow<Label>().Exists(static label => label.Text == Duskroll.Ui.Texts.Leave);

    /// <summary>
    /// Tries at most 400 times. The first 100 waits are up to 10 ms each, the other 300 up to 200
    /// ms, which gives a slow server about a minute of real time before the test fails.
    /// </summary>
    private void Leave()
    {
        for (var left = 400; App.State != App.AppState.Menus || App.Instance.ChangingScene; left--)
        {
            Assert.True(left > 0, Tell("There is no way out of the battle"));
            Host.Scenes.Find<GameHud>()?.LeaveGame();
            Host.WaitForWork(TimeSpan.FromMilliseconds(left > 300 ? 10 : 200));
            Pass();
        }
    }

    /// <summary>
    /// Allows 60 / 0.5 = 120 more frames for a connection that is still being made. After that, no
    /// screen may be open that keeps the player from the menus.
    /// </summary>
    private void AssertAtHome(int minute)
    {
        var screens = Host.Get<StatusScreens>();
        Assert.False(Host.IsQuitting, Tell("He has left the game"));
        for (var left = TimeToRecover / FrameTime; screens.Connecting > 0 || !App.IsMetagameConnected
            || App.Instance.ShowLoadingIndicator; left--)
        {
            Assert.True(
                left > 0,
                Tell(
                    $"After {minute} minutes the player is stuck ({screens.Connecting} connecting, "
                    + $"{(App.IsMetagameConnected ? "on" : "off")} line, {(App.Instance.ShowLoadingIndicator ? "loading" : "loaded")})"));
            Host.WaitForWork(TimeSpan.FromMilliseconds(100));
            Pass();
        }
        Assert.False(screens.ConnectionError || screens.Maintenance || screens.ForceUpdate || screens.Kicked || screens.Banned
            || screens.IsNoticeShown);
    }

    private string Tell(string what) => $"{what}; the log says:\n{string.Join('\n', Logged.TakeLast(40))}";

    // xUnit runs separate classes in parallel.
    public sealed class Morning() : BadServerTests(11);

    public sealed class Evening() : BadServerTests(12);
}
