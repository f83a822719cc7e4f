using Duskroll.Engine.Interface;
using Duskroll.Tutorial.Windows;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Tutorial;

/// <summary>A simulated newcomer, who follows the tutorial's instructions in the menus and does nothing else.</summary>
internal static class Learner
{
    /// <summary>The control to press next, or null without an instruction.</summary>
    public static Widget? FindNext(Host host)
    {
        if (App.ScreenManager is not { } menus || App.Instance.ChangingScene || App.ScreenOverlay.IsFading())
            return null;
        if (menus.Take<HostessWindow>() is { Active: true } hostess)
            return hostess.Dismissing ? null : hostess.GetAllBelow<Button>().Last();
        return host.Scenes.Find<Spotlight>()?.Control;
    }
}
