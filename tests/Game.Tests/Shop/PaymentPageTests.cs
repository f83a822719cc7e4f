/*
 * Starts a purchase request first and a battle second, because only a request that is still open
 * can be cancelled by the battle. One test holds an IAP order at WaitingPayment, plays the battle
 * through and returns home; the other holds an unanswered confirmation and looks at its task.
 */
using Duskroll.Home;
using Duskroll.LocalServer;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Tests.Shell;

namespace Duskroll.Tests.Shop;

public sealed class PaymentPageTests : OnlineRunTest
{
    /// <summary>Otherwise the purchase would wait until the game is closed.</summary>
    [Fact]
    public void ABattleThatBeginsMeanwhileCancelsThePayment()
    {
        TrialBilling.Open(Host, () => Accounts).Page = TrialStorePage.Show;
        App.ResyncServer();
        FramesUntil(static () => App.Store.CanMakePayments);
        var pack = App.Packs.First(static pack => pack.Name == "Gold 1").CreatePackItem();
        App.Store.Purchase(pack, currency: Store.Currency.Iap);
        // The battle must begin while the order is listed and unpaid; otherwise the empty list at
        // the end would prove nothing.
        FramesUntil(static () => App.UserProfile!.Orders.Any(static order => order.State == Store.OrderState.WaitingPayment));
        GoIntoBattle();
        EndBattle();
        LeaveResults();
        // Orders are checked only after the garage is back and the fade has ended.
        FramesUntil(() => Host.Scenes.Find<GarageHome>() != null && !App.ScreenOverlay.IsFading());
        Assert.Empty(App.UserProfile!.Orders);
    }

    /// <summary>Otherwise the button that asked would wait, and keep the former home screen in memory.</summary>
    [Fact]
    public void ABattleThatBeginsMeanwhileDeclinesAPurchase()
    {
        var asked = App.Store.ConfirmPurchase(1, Store.Currency.Hard, alwaysAsks: true);
        GoIntoBattle();
        Assert.True(asked.IsCancelled);
    }
}
