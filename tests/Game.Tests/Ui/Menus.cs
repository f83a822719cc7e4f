using Duskroll.Engine.Interface;
using Duskroll.Engine.Tests.Interface;
using Duskroll.Ui;

namespace Duskroll.Tests.Ui;

/// Menus with a home screen of one window, opened and at rest.
internal sealed class Menus : IDisposable
{
    public Menus()
    {
        Home = Screen("Home", new Window { Name = "HomeWindow" });
        Manager = new ScreenManager { BootScreen = Home };
        Player.Show(Manager);
        Settle();
    }

    public Player Player { get; } = new();

    public ScreenManager Manager { get; }

    public UIScreen Home { get; }

    /// A screen that is not shown yet, with its windows on the canvas.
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

    /// Lets every window finish what it does.
    public void Settle() => Player.Step(40);

    public void Dispose() => Player.Dispose();
}
