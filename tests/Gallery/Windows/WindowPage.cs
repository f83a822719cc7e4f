using Duskroll.Engine.Interface;
using Duskroll.Garage.Windows;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Ui;

namespace Duskroll.Gallery.Windows;

/// <summary>Shows a window over the home screen, for an experienced player who owns items of all kinds.</summary>
public abstract class WindowPage : GalleryPage
{
    public override float ShotAfter => 1;

    /// <summary>Off for windows that replace the home screen.</summary>
    protected virtual bool HasHome => true;

    public override void Make(Scene scene)
    {
        Veteran.SignIn();
        scene.Add(new Hangar());
        var manager = new ScreenManager();
        if (!HasHome || scene.Host.Has<Fitting>())
            manager.BootScreen = scene.Add(new SceneObject("Nothing").Add(new UIScreen()));
        scene.Add(new Canvas { Children = [manager] });
        manager.After(0.02f, () => Open(manager));
    }

    protected abstract void Open(ScreenManager manager);
}

/// <summary>A page for a window that needs data before it opens.</summary>
public abstract class WindowPage<T> : WindowPage where T : Window, new()
{
    public override string Name => $"windows/{typeof(T).Name}";

    public override Type Window => typeof(T);

    protected override void Open(ScreenManager manager)
    {
        var window = manager.Take<T>();
        Fill(window);
        manager.AppendWindow(window);
    }

    protected abstract void Fill(T window);
}

/// <summary>A page for a window that can be opened without data.</summary>
internal sealed class AnyWindowPage(Type window) : WindowPage
{
    public override string Name => $"windows/{window.Name}";

    public override Type Window => window;

    protected override void Open(ScreenManager manager) => manager.AppendWindow((Window?)manager.Take(window.Name));
}
