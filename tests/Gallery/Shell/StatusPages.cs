/*
 * Puts the status screens into one fixed state per page so that each state can be looked at and
 * photographed. StatusPage.Make installs a new environment, builds the screens and passes them to
 * Show, which each page overrides to set its own state. The states come from properties of the
 * screens, from their Show methods, or from App values that are written first.
 */
using Duskroll.Home;
using Duskroll.Server;
using Duskroll.Shell;

namespace Duskroll.Gallery.Shell;

/// <summary>Messages while the game connects, and when it can't.</summary>
internal abstract class StatusPage(string name) : GalleryPage
{
    public override string Name => "status/" + name;

    public override float ShotAfter => 1.5f;

    public override void Make(Scene scene)
    {
        App.UseEnvironment(new AppEnvironment());
        App.Env.GUID = "7f3a91c2-0000-0000-0000-000000000001";
        Show(StatusScreens.Make(scene));
    }

    protected abstract void Show(StatusScreens screens);
}

internal sealed class ConnectingPage() : StatusPage("connecting")
{
    protected override void Show(StatusScreens screens) => screens.Connecting = 2;
}

/// <summary>The connection was lost during the game.</summary>
internal sealed class ReconnectingPage() : StatusPage("reconnecting")
{
    /// <summary>
    /// Signs in and opens the garage before the base builds the status screens, because this
    /// message appears during a game and needs a screen beneath it.
    /// </summary>
    public override void Make(Scene scene)
    {
        GameRun.SignIn();
        GarageHome.Open(scene);
        base.Make(scene);
    }

    /// <summary>
    /// The search includes inactive objects, so it finds the Connecting widget even while it is
    /// hidden. Index 0 throws if there is none.
    /// </summary>
    protected override void Show(StatusScreens screens) =>
        screens.Object.GetAllBelow<Connecting>(inactive: true)[0].Show(2, showBackground: true, silent: false);
}

internal sealed class OfflinePage() : StatusPage("offline")
{
    protected override void Show(StatusScreens screens)
    {
        screens.Connecting = 1;
        screens.ConnectionError = true;
        screens.ShowNextRetry(3);
    }
}

/// <summary>The player was given the certificate of another server.</summary>
internal sealed class OtherCertificatePage() : StatusPage("other-certificate")
{
    protected override void Show(StatusScreens screens)
    {
        // Set before ConnectionError, so that the cause is already known when the error is raised.
        App.GetMetagameHandlerClient().IsServerUnknown = true;
        screens.Connecting = 1;
        screens.ConnectionError = true;
        screens.ShowNextRetry(3);
    }
}

/// <summary>The local servers already run in another process.</summary>
internal sealed class ServersInUsePage() : StatusPage("servers-in-use")
{
    protected override void Show(StatusScreens screens)
    {
        App.ServerFault = new("localhost", "", 5);
        screens.Connecting = 1;
        screens.ConnectionError = true;
        screens.ShowNextRetry(5);
    }
}

internal sealed class KickPage() : StatusPage("kick")
{
    protected override void Show(StatusScreens screens) => screens.ShowKick(App.KickReason.MultipleConnection);
}

internal sealed class UpdatePage() : StatusPage("update")
{
    protected override void Show(StatusScreens screens) => screens.ShowUpdate(isServerOld: false);
}

internal sealed class OldServerPage() : StatusPage("old server")
{
    protected override void Show(StatusScreens screens) => screens.ShowUpdate(isServerOld: true);
}

internal sealed class MaintenancePage() : StatusPage("maintenance")
{
    protected override void Show(StatusScreens screens)
    {
        // Read once, so both times share one base: 58 minutes gone and 42 left make a window of
        // exactly 100 minutes. The "O" format keeps the full precision and the time zone
        // information in the text.
        var now = App.ServerTime;
        screens.ShowNotice(new MaintenanceInfo
        {
            content = "We’re giving the servers new tracks. Meanwhile your crates keep opening, and your fuel fills up.",
            maintenanceStartTime = now.AddMinutes(-58).ToString("O"),
            maintenanceEndTime = now.AddMinutes(42).ToString("O"),
        });
    }
}
