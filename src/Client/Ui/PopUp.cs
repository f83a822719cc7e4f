using Duskroll.Engine.Interface;

namespace Duskroll.Ui;

/// <summary>Creates popups: <c>PopUp.Build().WithOk(title, content, action).Show()</c>. One instance per scene, created when
/// needed.</summary>
public sealed class PopUp : Manager<PopUp>
{
    /// <summary>Popups are drawn above all windows.</summary>
    private const int CanvasOrder = 100;

    /// <summary>Displayers that replace the default one; the first is used.</summary>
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
