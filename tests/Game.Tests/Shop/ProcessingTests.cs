/*
 * Follows the overlay that covers the game from the placing of an IAP order until shortly after
 * its result. The tests install a clerk and trial billing before Fetch, order the Starter Pack,
 * then step frames until the order or the overlay reaches the wanted state. They differ in when
 * the answer comes: from a queued outcome, from a callback that the test holds back, or from a
 * store page that answers only after a second Fetch.
 */
using Duskroll.Engine.Interface;
using Duskroll.LocalServer;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Tests.Ui;
using Duskroll.Ui;

namespace Duskroll.Tests.Shop;

public sealed class ProcessingTests : WindowTest
{
    /// <summary>An overlay blocks all input during a payment, then shows the result for a moment.</summary>
    [Theory]
    [InlineData("", "Done")]
    [InlineData("USER_CANCELED", "Cancelled")]
    [InlineData("FAILED", "The store can’t sell this right now")]
    public void APurchaseTellsHowItEnded(string outcome, string words)
    {
        Host.Put<Store.IClerk>(new StoreClerk());
        var billing = TrialBilling.Open(Host, () => Server);
        Fetch();
        Frames(3);
        // An empty outcome queues nothing, so billing follows its default course, which has to end
        // in "Done".
        if (outcome != "")
            billing.Outcomes.Enqueue(outcome);
        var pack = App.Packs.First(static pack => pack.Name == "Starter Pack").CreatePackItem();
        var order = App.Store.Purchase(pack, currency: Store.Currency.Iap);
        var overlay = Processing.Current;
        FramesUntil(() => overlay.Active);
        Assert.Equal("One moment…", overlay.GetBelow<Label>()!.Text);
        FramesUntil(() => order.IsFinished && overlay.GetBelow<Label>()!.Text == words);
        Assert.True(overlay.Active);
        // 130 steps of 0.02 add up to 2.6, which must be enough for the result to disappear.
        Frames(130, 0.02);
        Assert.False(overlay.Active);
    }

    /// <summary>The game isn't blocked while the account server takes its time.</summary>
    [Fact]
    public void APaymentThatTakesLongIsSeen()
    {
        Host.Put<Store.IClerk>(new StoreClerk());
        Action<bool>? answer = null;
        // The callback is only stored, so the order stays open until the test answers it.
        TrialBilling.Open(Host, (_, answered) => answer = answered);
        Fetch();
        Frames(3);
        var order = App.Store.Purchase(
            App.Packs.First(static pack => pack.Name == "Starter Pack").CreatePackItem(), currency: Store.Currency.Iap);
        FramesUntil(() => answer != null);
        // A long wait of 500 × 0.02 = 10 must neither finish the order nor remove the overlay.
        Frames(500, 0.02);
        Assert.True(Processing.Current.Active && !order.IsFinished);
        answer!(false);
        FramesUntil(() => order.IsFinished);
        Frames(130, 0.02);
        Assert.False(Processing.Current.Active);
    }

    /// <summary>The connection was lost during the payment, which may never be answered. If it is, the purchase still completes.</summary>
    [Fact]
    public void NothingCoversTheGameAfterANewConnection()
    {
        Host.Put<Store.IClerk>(new StoreClerk());
        Action<bool>? answer = null;
        TrialBilling.Open(Host, () => Server).Page = (_, answered) =>
        {
            Processing.Current.Hide();
            answer = answered;
        };
        Fetch();
        Frames(3);
        var order = App.Store.Purchase(
            App.Packs.First(static pack => pack.Name == "Starter Pack").CreatePackItem(), currency: Store.Currency.Iap);
        FramesUntil(() => answer != null);
        // This second Fetch plays the new connection while the payment is still unanswered.
        Fetch();
        Frames(130, 0.02);
        Assert.False(Processing.Current.Active);
        answer!(true);
        FramesUntil(() => order.IsFinished);
        Assert.False(order.IsFaulted);
    }
}
