/*
 * Checks how windows and screens open, close and turn round, by stepping a Player and comparing
 * the logged events with an expected list. Listen makes a window inactive, puts it on the player's
 * canvas and lets its four transition events write to _log; a test then calls Show or Dismiss,
 * steps and reads the log. xUnit builds a new instance for each test case, so _player and _log
 * start fresh.
 */
using Duskroll.Engine.Animation;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Tests.Interface;
using Duskroll.Ui;

namespace Duskroll.Tests.Ui;

public sealed class WindowTests : IDisposable
{
    private readonly Player _player = new();
    private readonly List<string> _log = [];

    public void Dispose() => _player.Dispose();

    [Fact]
    public void AWindowTellsItsWayFromClosedToOpenAndBack()
    {
        var window = Listen(new Window());
        var times = new List<float>();
        window.EventOnOpenTransitionProgress += (_, time) => times.Add(time);
        // Added after Listen's handlers, so it logs after "open finished". The False expected
        // below means that Appearing is already cleared when the event is raised.
        window.EventOnOpenTransitionFinished += _ => _log.Add($"appearing {window.Appearing}");
        window.Show();
        Assert.Equal(["open started"], _log);
        Assert.True(window.Appearing && window.Active);
        _player.Step(20);
        Assert.Equal(["open started", "open finished", "appearing False"], _log);
        Assert.Equal(times.Order(), times);
        // The times are in order, so only the last is above 1: progress passes the end once and
        // then stops.
        Assert.True(times[^1] > 1 && times[^2] <= 1);
        Assert.Equal(1, window.Alpha);
        _log.Clear();
        window.Dismiss();
        Assert.True(window.Dismissing);
        _player.Step(20);
        Assert.Equal(["close started", "close finished"], _log);
        Assert.False(window.Active);
    }

    [Fact]
    public void TurningRoundOnTheWayDropsTheFirstWaysEnd()
    {
        var window = Listen(new Window());
        window.Show();
        _player.Step(4);
        window.Dismiss();
        Assert.False(window.Appearing);
        _player.Step(20);
        Assert.Equal(["open started", "close started", "close finished"], _log);
        _log.Clear();
        window.Show();
        _player.Step(20);
        window.Dismiss();
        _player.Step(3);
        window.Show();
        _player.Step(20);
        Assert.Equal(["open started", "open finished", "close started", "open started", "open finished"], _log);
        Assert.True(window.ActiveInScene);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AWindowCanBeShownAgainFromItsOwnClosing(bool moves)
    {
        var window = Listen(moves ? new Window() : new Still());
        window.DestroyOnDismiss = true;
        window.Show();
        _player.Step(20);
        window.EventOnCloseTransitionFinished += ShowAgain;
        window.Dismiss();
        // With DestroyOnDismiss, destruction comes after a delay: the checks below find the window
        // alive 40 steps after Dismiss and gone after 70. 100 steps outlast that, so a destruction
        // still pending from the first closing would show here.
        _player.Step(100);
        Assert.True(window.Exists() && window.ActiveInScene && !window.Dismissing);
        Assert.Equal("open finished", _log[^1]);
        window.Dismiss();
        _player.Step(40);
        Assert.True(window.Exists());
        _player.Step(30);
        Assert.False(window.Exists());

        void ShowAgain(Window closed)
        {
            // Without this the second Dismiss would open the window again, and the last check
            // would fail.
            closed.EventOnCloseTransitionFinished -= ShowAgain;
            closed.Show();
        }
    }

    [Fact]
    public void WhatHappensToItsParentsLeavesNoWindowHalfOpen()
    {
        var window = Listen(new Window());
        window.Show();
        _player.Step(20);
        _player.Canvas.Active = false;
        _player.Step();
        _player.Canvas.Active = true;
        // Cleared only now, so the log holds just what Show does to a window that was open before
        // its canvas went off and on: a full opening again.
        _log.Clear();
        window.Show();
        _player.Step(5);
        Assert.Equal(["open started", "open finished"], _log);
        window.Dismiss();
        _player.Step(2);
        _player.Canvas.Active = false;
        // No step follows the switch, so the closing has to end at once, inside the assignment.
        Assert.False(window.Dismissing);
        Assert.Equal("close finished", _log[^1]);
    }

    [Fact]
    public void AWindowWithoutMotionIsThereAtOnce()
    {
        var window = Listen(new Still { KeepActiveOnClose = true });
        window.Show();
        // This test never steps: both ends are raised within Show and Dismiss, and without motion
        // no start is raised.
        Assert.Equal(["open finished"], _log);
        window.Dismiss();
        Assert.Equal(["open finished", "close finished"], _log);
        Assert.True(window.Active);
    }

    [Fact]
    public void AFullScreenRestsTheMainCameraOnceAllItsWindowsAreOpen()
    {
        var camera = _player.Host.Scenes.Current.Add(new Camera());
        camera.Object.Tag = Camera.MainTag;
        var (first, second) = (Listen(new Window()), Listen(new Window()));
        var screen = _player.Host.Scenes.Current.Add(new UIScreen { FullScreen = true, Windows = [first, second] });
        screen.Show();
        _player.Step(5);
        Assert.True(camera.Enabled);
        _player.Step(20);
        Assert.False(camera.Enabled);
        screen.Dismiss();
        Assert.True(camera.Enabled);
    }

    [Fact]
    public void ScreensOfOneNameWithTheSameWindowsAreOne()
    {
        var (first, second) = (new Window(), new Window());
        var a = new SceneObject("Shop").Add(new UIScreen { Windows = [first, second] });
        var b = new SceneObject("Shop").Add(new UIScreen { Windows = [second, first] });
        // The windows are listed in another order, which makes no difference; a missing window,
        // another object name or a destroyed object does.
        Assert.Equal(a, b);
        Assert.NotEqual(a, new SceneObject("Shop").Add(new UIScreen { Windows = [first] }));
        Assert.NotEqual(a, new SceneObject("Garage").Add(new UIScreen { Windows = [first, second] }));
        b.Object.DestroyNow();
        Assert.NotEqual(a, b);
    }

    private T Listen<T>(T window) where T : Window
    {
        // Inactive first, so that Show starts from a closed window, and before the handlers are
        // added, so that this change can't reach the log.
        window.Active = false;
        _player.Canvas.Children = [window];
        window.EventOnOpenTransitionStarted += _ => _log.Add("open started");
        window.EventOnOpenTransitionFinished += _ => _log.Add("open finished");
        window.EventOnCloseTransitionStarted += _ => _log.Add("close started");
        window.EventOnCloseTransitionFinished += _ => _log.Add("close finished");
        return window;
    }

    private sealed class Still : Window
    {
        protected override Animator? MakeMotion() => null;
    }
}
