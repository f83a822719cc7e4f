using Duskroll.Engine.Interface;

namespace Duskroll.Ui;

/// Makes generic popups: <c>PopUp.Build().WithOk(title, content, action).Show()</c>. There is one in each scene that needs
/// one; it goes with its scene.
public sealed class PopUp : Manager<PopUp>
{
    /// Popups lie over all windows.
    private const int CanvasOrder = 100;

    /// Those who show popups their own way; the first one counts.
    public static HashSet<IPopUpDisplayer> Displayers => Host.Current.Get<HashSet<IPopUpDisplayer>>();

    private static IPopUpDisplayer DefaultDisplayer => Host.Current.Get<DefaultPopupDisplayer>();

    public static new IPopUpBuilder Build()
    {
        var builder = new PopUpBuilder { Displayer = Displayers.FirstOrDefault() ?? DefaultDisplayer };
        builder.Object.Active = false;
        (Instance ?? Make()).Object.AddChild(builder.Object);
        return builder;
    }

    private static PopUp Make()
    {
        var canvas = new Canvas { Order = CanvasOrder };
        var popUp = new PopUp();
        canvas.Object.AddChild(popUp.Object);
        popUp.Object.Add(new Widget { Anchor = Anchor.Fill });
        Host.Current.Scenes.Current.Add(canvas);
        return popUp;
    }
}
