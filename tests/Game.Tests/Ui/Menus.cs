using Duskroll.Engine.Interface;
using Duskroll.Engine.Tests.Interface;
using Duskroll.Ui;

namespace Duskroll.Tests.Ui;

/// <summary>Menus with a home screen that has one window, ready for input.</summary>
internal sealed class Menus : IDisposable
{
    public Menus() => (Home, Manager) = Open();

    public Player Player { get; } = new();

    public ScreenManager Manager { get; private set; }

    public UIScreen Home { get; private set; }

    /// <summary>Creates a screen with these windows, without showing it.</summary>
    public UIScreen Screen(string name, params Window[] windows)
    {
        foreach (var window in windows)
            Add(window);
        return Player.Host.Scenes.Current.Add(new SceneObject(name).Add(new UIScreen { Windows = [.. windows] }));
    }

    public T Add<T>(T window) where T : Window
    {
        window.Active = false;
        Player.Canvas.Children = [window];
        return window;
    }

    /// <summary>Creates the menus anew, as after a battle.</summary>
    public void ComeHomeAgain()
    {
        Manager.Object.Destroy();
        Home.Object.Destroy();
        Player.Step();
        (Home, Manager) = Open();
    }

    /// <summary>Waits until all animations of windows have ended.</summary>
    public void Settle() => Player.Step(40);

    public void Dispose() => Player.Dispose();

    private (UIScreen, ScreenManager) Open()
    {
        var home = Screen("Home", new Window { Name = "HomeWindow" });
        var manager = new ScreenManager { BootScreen = home };
        Player.Show(manager);
        Settle();
        return (home, manager);
    }
}
