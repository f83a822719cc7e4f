using Duskroll.Crates;
using Duskroll.Home;
using Duskroll.Players;

namespace Duskroll.Shop.Windows;

/// <summary>Crates that were opened while nobody looked: the game was closed before it heard of a payment, or a subscription was
/// renewed. Also those whose window a battle has closed.</summary>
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
