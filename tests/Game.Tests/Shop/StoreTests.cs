/*
 * Runs the store's rules on a signed-in local profile without any window. Most tests build a pack
 * with a known price, set the profile's balance, call Buy to get an order and then UpdateOrder to
 * move it on; the balance and the order's state show what was charged. Fixed balances make the
 * sums exact, so a second charge or a wrong rounding shows up as a different number.
 */
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop;
using Duskroll.Tests.Players;

namespace Duskroll.Tests.Shop;

/// <summary>Prices, and the client's handling of orders.</summary>
public sealed class StoreTests : IDisposable
{
    private readonly SignedIn _run = new();

    /// <summary>
    /// The store is shared through App, so it is bound to this test's new profile each time. The
    /// null leaves out the acknowledger, which NoOrderWaitsForEver passes in itself.
    /// </summary>
    public StoreTests() => Store.Initialize(Profile, [], null);

    private static Store Store => App.Store;

    private LocalProfile Profile => _run.Profile;

    public void Dispose() => _run.Dispose();

    /// <summary>Label, confirmation and payment use one price: the VIP price, less the player's discount, less the activity's, times the
    /// count.</summary>
    [Theory]
    [InlineData(false, 0, 1, 1000)]
    [InlineData(false, 0.25f, 3, 2250)]
    [InlineData(true, 0, 2, 1400)]
    public void WhatIsShownIsWhatIsCharged(bool hasVip, float discount, int count, int paid)
    {
        if (hasVip)
            Profile.VipEndingDate = _run.Now.AddDays(1);
        if (discount > 0)
            Profile.Discounts.AddOffer(
                new(UniqueId.Generate(), _run.Now.AddDays(-1), _run.Now.AddDays(1), [new Store.SimpleDiscount(discount)], null));
        var item = Pack(new(1000, null, null, null, TimeSpan.Zero));
        item.Data.VipStoreInfo = new(700, null, null, null, TimeSpan.Zero, hasVipInfo: true);
        // One coin too few must be refused and five too many must leave 5. In the second row 1000
        // less 25% is 750, and three of them cost 2250; in the third the VIP price gives 2 × 700 =
        // 1400.
        Profile.SoftCurrency = paid - 1;
        Assert.Equal(paid, Store.GetPrice(item).Value * count);
        Assert.Equal(Store.OrderError.NotEnoughCurrency, Store.CanBuy(item, Store.Currency.Unknown, out _, count));
        Profile.SoftCurrency = paid + 5;
        var order = Store.Buy(item, Store.Currency.Unknown, null, false, count);
        Store.UpdateOrder(order);
        Assert.Equal((Store.OrderState.Claimed, 5), (order.State, Profile.SoftCurrency));
    }

    /// <summary>
    /// The activity's discount is the share that is still paid, not the share taken off, and the
    /// result is rounded up: a tank for 999 would cost 850, since 849.15 isn't a whole coin. The
    /// full price remains available as OriginalValue.
    /// </summary>
    [Fact]
    public void AnActivityMakesTanksCheaper()
    {
        App.ActivityData.tankDiscountActivity = new Metagame.ItemDiscountActivity
        {
            startDate = "2000-01-01", endDate = "2999-01-01", discount = 0.85f,
        };
        Profile.ActivityLogs = new() { activityLogs = [] };
        var tank = App.UserProfileData.Duroz.First(tank => tank.BaseStoreInfo.SoftCurrency.HasValue).CreateItem();
        var full = tank.BaseStoreInfo.SoftCurrency.Value;
        Assert.Equal(((int)decimal.Ceiling(full * 0.85m), full), (Store.GetPrice(tank).Value, Store.GetPrice(tank).OriginalValue));
    }

    /// <summary>Coupons require VIP, and are used up by one purchase, whether the window or the store has replaced the pack by its
    /// discounted copy.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ACouponIsUsedUp(bool isShownReduced)
    {
        var coupon = (PackCouponData.Item)App.IapDiscountCoupons.OfType<PackCouponData>().First().CreateItem();
        var (full, reduced) = (App.Packs[coupon.Data.CouponerizingMap[0].key], App.Packs[coupon.Data.CouponerizingMap[0].value]);
        (full.BaseStoreInfo, reduced.BaseStoreInfo) = (new(100, null, null, null, TimeSpan.Zero), new(60, null, null, null, TimeSpan.Zero));
        // The coupon is valid for another day but VIP ended yesterday, so the first purchase costs
        // the full 100 (1000 − 100 = 900) and leaves the coupon's time as it was.
        coupon.ExpireTime = _run.Now.AddDays(1);
        (Profile.DiscountCoupon, Profile.SoftCurrency, Profile.VipEndingDate) = (coupon, 1000, _run.Now.AddDays(-1));
        Store.UpdateOrder(Store.Buy(full.CreatePackItem(), null));
        Assert.Equal((900, _run.Now.AddDays(1)), (Profile.SoftCurrency, coupon.ExpireTime));

        Profile.VipEndingDate = _run.Now.AddDays(1);
        Store.IBuyable pack = full.CreatePackItem();
        // Couponfy swaps the pack behind the reference, as a window may do before the purchase.
        // With or without it the price is 60 once (900 − 60 = 840), and the coupon then expires at
        // the current time.
        if (isShownReduced)
            Store.Couponfy(ref pack);
        Store.UpdateOrder(Store.Buy(pack, null));
        Assert.Equal((840, _run.Now), (Profile.SoftCurrency, coupon.ExpireTime));
    }

    /// <summary>Missing tokens prevent the purchase.</summary>
    [Fact]
    public void TokensAreCounted()
    {
        var token = App.UserProfileData.TankTokenDatas.OfType<TokenData>().First();
        var item = Pack(new(null, null, null, null, TimeSpan.Zero, tokenCost: new() { id = token.UniqueId, num = 5 }));
        var held = Profile.GetTokenDataAmount(token.UniqueId);
        // The amount is passed as a change, not as a new total, so −held brings the count to zero.
        // The 7 tokens added later less the 5 paid then leave 2.
        if (held > 0)
            Profile.SetTokenDataAmount(token.UniqueId, -held);
        Assert.Equal(Store.OrderError.NotEnoughCurrency, Store.CanBuy(item));
        Profile.Inventory.Add(token.CreateItem(), 7, false);
        Store.UpdateOrder(Store.Buy(item, null));
        Assert.Equal(2, Profile.GetTokenDataAmount(token.UniqueId));
    }

    /// <summary>Listeners may claim or update the order while it changes; it is still paid only once.</summary>
    [Fact]
    public void AListenerThatActsChangesNothingTwice()
    {
        var item = Pack(new(100, null, null, null, TimeSpan.Zero));
        Profile.SoftCurrency = 1000;
        var order = Store.Buy(item, null);
        // This runs while the payment is changing the balance, so UpdateOrder is entered again for
        // an order that is still being updated.
        Profile.SoftCurrencyChanged += () => Store.UpdateOrder(order);
        // Claiming from inside the state change competes with the claim that UpdateOrder makes
        // itself. The 100 must still be taken once, leaving 900.
        order.OnStateChanged(changed =>
        {
            if (changed.State == Store.OrderState.Delivered)
                Store.ClaimOrder(changed);
        });
        Store.UpdateOrder(order);
        Assert.Equal((Store.OrderState.Claimed, 900), (order.State, Profile.SoftCurrency));
    }

    /// <summary>An order ends when the server can't be reached, or says that it was already claimed.</summary>
    [Fact]
    public void NoOrderWaitsForEver()
    {
        // Replaces the store set up by the constructor, because the acknowledgement can only fail
        // when there is an acknowledger to ask.
        Store.Initialize(Profile, [], App.ServerAcknowledger);
        var order = Store.Buy(new Bank(), null);
        Store.UpdateOrder(order);
        Assert.Equal(Store.OrderError.AckMismatch, Assert.IsType<Store.OrderException>(order.Exception).Error);
        // An order created with all four times set is finished from the start, and that doesn't
        // count as a failure.
        Assert.True(new Store.Order(new Bank(), _run.Now, _run.Now, _run.Now, _run.Now) is { IsFinished: true, IsFaulted: false });
    }

    /// <summary>
    /// Starts from an empty JSON object, so the price given here is what the tests reckon with.
    /// </summary>
    private static PackItemData.Item Pack(Store.BuyableInfo price)
    {
        var pack = SignedIn.Pack("{}");
        pack.BaseStoreInfo = price;
        return pack.CreatePackItem();
    }

    /// <summary>
    /// Something to buy that must be acknowledged and has nothing to claim, so its order depends on
    /// the acknowledgement alone. Its three prices are the same 10.
    /// </summary>
    private sealed class Bank : Store.IBuyable, Store.IAckable
    {
        public IEnumerable<Store.IClaimable> Claimables => [];

        public Store.BuyableInfo BaseStoreInfo => new(10, null, null, null, TimeSpan.Zero);

        public Store.BuyableInfo VipStoreInfo => BaseStoreInfo;

        public Store.BuyableInfo StoreInfo => BaseStoreInfo;

        public bool Acked { get; set; }
    }
}
