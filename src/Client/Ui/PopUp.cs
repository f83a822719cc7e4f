using Duskroll.Engine.Interface;

namespace Duskroll.Ui;

/// <summary>Makes generic popups: <c>PopUp.Build().WithOk(title, content, action).Show()</c>. There is one in each scene that needs
/// one; it goes with its scene.</summary>
public sealed class PopUp : Manager<PopUp>
{
    /// <summary>Popups lie over all windows.</summary>
    private const int CanvasOrder = 100;

    /// <summary>Those who show popups their own way; the first one counts.</summary>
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
