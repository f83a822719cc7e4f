using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Ui;

namespace Duskroll.Crates.Windows;

/// <summary>Shows the rewards of requests whose responses were lost with the connection. Crates among them are opened by
/// <see cref="Shop.Windows.PaidCratesController"/>.</summary>
public sealed class LostGainsController : HomeController
{
    protected override void OnCreated()
    {
        App.ServerSyncDone += Show;
        Show();
    }

    protected override void OnDestroyed() => App.ServerSyncDone -= Show;

    private static void Show()
    {
        if (App.ScreenManager == null)
            return;
        var gains = Host.Current.Get<LostAnswers>().TakeGains();
        if (gains.Count > 0)
            RewardsWindow.OpenLost(LocalProfile.SumUp(gains));
    }
}
