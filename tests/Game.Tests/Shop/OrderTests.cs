/*
 * Tests a single order and the collection that holds it, without running frames. The first test
 * moves an order by hand through buying, delivery and claiming, and fails another; the second
 * records the collection's events to check their sequence.
 */
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Tests.Players;

namespace Duskroll.Tests.Shop;

public class OrderTests
{
    [Fact]
    public void WaitsForAStateOrTheEnd()
    {
        using var run = new SignedIn();
        var order = Order(run);
        var (bought, claimed) = (order.WaitBought(), order.WaitState(Store.OrderState.Claimed));
        order.Buy(run.Now, run.Now, run.Now);
        Assert.Equal((true, false), (bought.IsFinished, claimed.IsFinished));
        Assert.Equal("Can't change bought time", Assert.Throws<InvalidOperationException>(() => order.BoughtTime = run.Now).Message);
        order.Deliver();
        // The order has been delivered by now. A new wait for the bought state doesn't finish on
        // the strength of a state that has passed.
        Assert.False(order.WaitBought().IsFinished);
        order.Claim();
        Assert.True(claimed.IsFinished && order is { IsFinished: true, IsFaulted: false });

        var refused = Order(run);
        var waiting = refused.WaitBought();
        refused.Fault(Store.OrderError.BuyerCantBuy, LocalProfile.CantBuyReason.TankBusy);
        Assert.Equal("BuyerCantBuy: TankBusy", waiting.Exception!.Message);
        // Whoever starts waiting after the failure gets the very same exception as those who
        // waited before.
        Assert.Same(waiting.Exception, refused.WaitBought().Exception);
        refused.Dispose();
    }

    [Fact]
    public void TheCollectionTellsWhatHappensToItsOrders()
    {
        using var run = new SignedIn();
        var orders = run.Profile.Orders;
        var events = new List<string>();
        orders.Added += _ => events.Add("added");
        orders.StateChanged += order => events.Add(order.State.ToString());
        orders.Finished += _ => events.Add("finished");
        orders.Removed += _ => events.Add("removed");
        var order = Order(run);

        Assert.True(orders.Add(order));
        // The second attempt returns false and raises no event: "added" appears once in the list
        // below.
        Assert.False(orders.Add(order));
        Assert.Single(orders.WhichContainsAnyClaimables([run.Profile.EquippedTank!.Data.CreateItem()]));
        // Nothing is removed while the order is unfinished. After the claim, one is removed and
        // none remain.
        Assert.Equal(0, orders.RemoveFinished());
        order.Claim();
        Assert.Equal((1, 0), (orders.RemoveFinished(), orders.Count));
        Assert.Equal(["added", "Claimed", "finished", "removed"], events);
    }

    private static Store.Order Order(SignedIn run) => new(run.Profile.EquippedTank!, Store.Currency.Soft, null, false);
}
