using Duskroll.Garage.Windows;
using Duskroll.Engine.Interface;
using Duskroll.Ui;

namespace Duskroll.Gallery.Windows;

/// Shows one window over plain menus.
public abstract class WindowPage : GalleryPage
{
    public override float ShotAfter => 1;

    public override void Make(Scene scene)
    {
        GarageDraft.Make(scene);
        var home = scene.Add(new SceneObject("Home").Add(new UIScreen()));
        var manager = new ScreenManager { BootScreen = home };
        scene.Add(new Canvas
        {
            Children =
            [
                new Button("Open again") { Anchor = Anchor.Bottom, Position = new(0, 40), Clicked = () => Open(manager) },
                manager,
            ],
        });
        manager.After(0.02f, () => Open(manager));
    }

    protected abstract void Open(ScreenManager manager);
}
