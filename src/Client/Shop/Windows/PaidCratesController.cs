using Duskroll.Crates;
using Duskroll.Home;
using Duskroll.Players;

namespace Duskroll.Shop.Windows;

/// <summary>Shows crates that were opened without being shown: the game was closed during the payment, a subscription was renewed, or a
/// battle has closed their window.</summary>
public sealed class PaidCratesController : HomeController
{
    public override void OnGarageHomeShown()
    {
        App.ServerSyncDone -= Refresh;
        App.ServerSyncDone += Refresh;
        Refresh();
    }

    protected override void OnCreated() => Host.Get<CrateReceipts>().ForgetUnseen();

    protected override void OnDestroyed() => App.ServerSyncDone -= Refresh;

    private static void Refresh()
    {
        if (App.UserProfile is { HasUnseenCrates: true })
            OpenedCrates.ShowPaid();
    }
}
