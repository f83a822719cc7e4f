using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Tests.Interface;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shell;
using Duskroll.Tests.Accounts;
using Duskroll.Ui;

namespace Duskroll.Tests.Ui;

/// <summary>Base of tests that open a window, press buttons as a player would, and check the real account server. The player is a veteran
/// who owns some of everything. An unexpected error in the log fails the test.</summary>
public abstract class WindowTest : AccountServerTest
{
    private readonly List<string> _expected = [];
    private readonly Player _player;

    protected WindowTest()
    {
        Host.Put<IProfileServer>(new ProfileServer());
        SignIn();
        Change(Veteran.Become);
        Fetch();
        Profile.MarkLeagueSeen();
        _player = new Player(Time, 1280, 720, Host);
        Manager = new ScreenManager { BootScreen = Host.Scenes.Current.Add(new SceneObject("Home").Add(new UIScreen())) };
        _player.Show(Manager);
    }

    protected ScreenManager Manager { get; }

    public override void Dispose()
    {
        try
        {
            var errors = Logged.Where(line => line.StartsWith("Error", StringComparison.Ordinal) && !_expected.Exists(line.Contains))
                .ToList();
            Assert.True(errors.Count == 0, string.Join('\n', errors));
        }
        finally
        {
            base.Dispose();
        }
    }

    /// <summary>Opens a window as the menus do, and waits for its animation.</summary>
    protected T Open<T>(T? window = null) where T : Window, new()
    {
        Manager.AppendWindow(window ??= Manager.Take<T>());
        Frames(30, 0.02);
        return window;
    }

    /// <summary>Lets the next window open by itself, as if the player came from a battle.</summary>
    protected void ComeHomeAgain() => Manager.HasPoppedUp = false;

    /// <summary>Presses the button with this text.</summary>
    protected void Press(string text) => Press(
        _player.Canvas.GetAllBelow<Label>().Where(label => label.Text == text).Select(label => label.GetAbove<Button>())
            .FirstOrDefault(button => button != null)
        ?? throw new InvalidOperationException($"No button says '{text}'"));

    /// <summary>Presses a control, and waits for the server's answer.</summary>
    protected void Press(Widget widget)
    {
        _player.Click(widget);
        Settle();
        Frames(30, 0.02);
    }

    /// <summary>Clicks where the control is, without waiting until the player could have read it.</summary>
    protected void PressInHaste(Widget widget) => _player.Click(widget.Placement.GetBounds().Centre);

    /// <summary>Drags one widget onto another.</summary>
    protected void Drag(Widget widget, Widget to)
    {
        var from = widget.Placement.GetBounds().Centre;
        _player.Drag(from, to.Placement.GetBounds().Centre - from);
        Settle();
    }

    /// <summary>Waits for a condition, for up to half a minute on the test's clock and longer for a slow server.</summary>
    protected void Await(Func<bool> condition)
    {
        for (var left = 3000; !condition(); left--)
        {
            Assert.True(left > 0, "What was waited for did not come");
            // Heartbeats need real time, too, or the connection is lost after twelve seconds on the test's clock.
            Host.WaitForWork(TimeSpan.FromMilliseconds(left > 1500 ? 5 : 20));
            Frames(1, 0.02);
        }
    }

    protected void Press(Key key) => _player.Press(key);

    /// <summary>Allows an error with this text in the log.</summary>
    protected void Expect(string error) => _expected.Add(error);
}
