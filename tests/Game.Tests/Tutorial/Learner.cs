using Duskroll.Engine.Interface;
using Duskroll.Tutorial.Windows;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Tutorial;

/// <summary>A newcomer in the menus who does what he is told, and nothing else.</summary>
internal static class Learner
{
    /// <summary>What he would press now, or none while he is told nothing.</summary>
    public static Widget? FindNext(Host host)
    {
        if (App.ScreenManager is not { } menus || App.Instance.ChangingScene || App.ScreenOverlay.IsFading())
            return null;
        if (menus.Take<HostessWindow>() is { Active: true } hostess)
            return hostess.Dismissing ? null : hostess.GetAllBelow<Button>().Last();
        return host.Scenes.Find<Spotlight>()?.Control;
    }
}
