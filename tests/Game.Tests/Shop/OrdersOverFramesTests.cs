/*
 * Follows orders through the store while frames pass, with a scripted payment service and a clock
 * that tests can move. The constructor prepares billing, signs a newcomer in and creates one pack
 * sold for real money. Tests then change the pack, the profile or the time between two steps of an
 * order and check where it ends up. SignIn and SignInWith replace the profile in the middle of
 * that, as a reload would.
 */
using System.Runtime.CompilerServices;
using Duskroll.Data;
using Duskroll.Engine.Platform;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Services.Modules;
using Duskroll.Shop;
using Duskroll.Tests.Core;
using Duskroll.Tests.Players;

namespace Duskroll.Tests.Shop;

/// <summary>Orders that take more than one frame, and what can happen meanwhile.</summary>
public sealed class OrdersOverFramesTests : RunTest
{
    /// <summary>
    /// Tests overwrite its price before they buy, so each one sets the price and delivery time it
    /// needs.
    /// </summary>
    private readonly PackItemData _pack;

    public OrdersOverFramesTests()
    {
        // Every known product is on sale, so ForMoney can choose any by name. The last number is
        // the price in millionths: 2.99 × 1,000,000 = 2,990,000. Billing and the key are in place
        // before SignIn initializes the store.
        Host.Get<PlatformServices>().Billing = new ScriptedBilling(
            Host,
            [.. GameData.Current.Products.Select(
                static product => new ScriptedBilling.Product(product.ToString(), product.Name, "2.99 €", "EUR", 2_990_000))]);
        Host.Put(new IapData { AndroidPublicKey = "key" });
        SignIn();
        Frames(3);
        _pack = SignedIn.Pack("{}");
        _pack.BaseStoreInfo = ForMoney("Gold 1");
    }

    private static Store Store => App.Store;

    /// <summary>
    /// Looked up anew on each use, so after a sign-in it is the new profile. A test that needs the
    /// former one has to keep it itself.
    /// </summary>
    private static LocalProfile Profile => App.UserProfile!;

    /// <summary>VIP players may get another product. The order keeps it, even if VIP ends before the payment arrives.</summary>
    [Fact]
    public void TheProductThatWasAskedForIsTheOneThatPays()
    {
        _pack.VipStoreInfo = ForMoney("Gold 2", hasVipInfo: true);
        Profile.VipEndingDate = App.ServerTime.AddDays(1);
        var order = Store.Buy(_pack.CreatePackItem(), null);
        // Updating the order by hand, rather than by a frame, stops it at WaitingPayment. That
        // leaves a moment to end VIP before the payment is handled.
        Store.UpdateOrder(order);
        Assert.Equal((Store.OrderState.WaitingPayment, "Gold 2"), (order.State, order.Info!.Value.IapId!.Name));
        Profile.VipEndingDate = default;
        Frames(3);
        Assert.Equal(Store.OrderState.Claimed, order.State);
    }

    /// <summary>An order that waits for its payment continues with the new profile, and others are cancelled. An order never passes to
    /// another player.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AFreshProfileTakesOverWhatWaitsForMoney(bool isSamePlayer)
    {
        // Only the first order is advanced to waiting for its payment. The other one hasn't got
        // that far, so it is cancelled whoever signs in.
        var (waiting, early) = (Store.Buy(_pack.CreatePackItem(), null), Store.Buy(SignedIn.Pack("{}").CreatePackItem(), null));
        Store.UpdateOrder(waiting);
        SignIn(isSamePlayer ? null : UniqueId.Generate());
        Assert.True(early.IsFaulted);
        // For the same player this is (false, true): not faulted, and held by the new profile. For
        // another player both are reversed.
        Assert.Equal((!isSamePlayer, isSamePlayer), (waiting.IsFaulted, Profile.Orders.Contains(waiting)));
        Frames(3);
        Assert.Equal(isSamePlayer, waiting.State == Store.OrderState.Claimed);
    }

    /// <summary>The profile is reloaded after every battle. Nothing may keep the former ones in memory during a long delivery.</summary>
    [Fact]
    public void ADeliveryOutlivesTheProfilesOfManyBattles()
    {
        // The price is 1 silver, which the player has, and delivery takes 8 hours. The order is
        // therefore paid for, but stays pending during the reloads.
        _pack.BaseStoreInfo = new(1, null, null, null, TimeSpan.FromHours(8));
        Profile.SoftCurrency = 1;
        var bought = Store.Buy(_pack.CreatePackItem(), null);
        Frames(3);
        // With an id, the records made by SignInWith can stand for this same order in each new
        // profile.
        bought.UniqueId = UniqueId.Generate();
        // The first reload's record is watched through a weak reference. The second reload
        // replaces it, so after the collection nothing may hold it any more.
        var former = SignInWith(bought);
        SignInWith(bought);
        GC.Collect();
        Assert.Equal((Store.OrderState.PendingDelivery, false), (bought.State, former.IsAlive));
        // Claiming the order through the newest profile must also reach the object the test has
        // held since the purchase.
        Profile.Orders.Single().Claim();
        Assert.Equal(Store.OrderState.Claimed, bought.State);
    }

    /// <summary>While the confirmation was open, the player may have spent the gold, or the delivery may have become due.</summary>
    [Theory]
    [InlineData(0, 1, Store.OrderError.NotEnoughCurrency)]
    [InlineData(500, 100, Store.OrderError.None)]
    [InlineData(500, 1, Store.OrderError.None)]
    public void ASpeedUpIsTestedAgainAfterItsQuestion(int gold, int hours, Store.OrderError error)
    {
        // The delivery is 50 hours away. After 1 hour it is still to come, so 0 gold is too little
        // and 500 is enough; after 100 hours it is long due.
        var clerk = new SlowClerk();
        Host.Put<Store.IClerk>(clerk);
        // Plenty of gold at first, so that the claim gets as far as the question.
        Profile.HardCurrency = 10_000;
        var order = new Store.Order(
            SignedIn.Pack("{}").CreatePackItem(), App.ServerTime.AddHours(50), App.ServerTime.AddHours(50), App.ServerTime, null);
        Profile.Orders.Add(order);
        var claim = Store.ClaimOrder(order);
        Frame();
        Profile.HardCurrency = gold;
        Time.Offset += TimeSpan.FromHours(hours);
        Frame();
        // The cost is read after the clock has moved and before the answer. A successful claim
        // must take this amount, not the one that applied when the question was asked.
        var cost = Store.GetOrderClaimCost(order, true);
        clerk.Answered!(true);
        FramesUntil(() => claim.IsFinished);
        Assert.Equal(
            (error, error == Store.OrderError.None ? gold - cost : gold),
            ((claim.Exception as Store.OrderException)?.Error ?? Store.OrderError.None, Profile.HardCurrency));
    }

    /// <summary>An order that fails doesn't block the next ones.</summary>
    [Fact]
    public void AnErrorStaysWithItsOrder()
    {
        // The handler throws at the order's first change of state. The second order is claimed and
        // paid for within the same two frames, so the error has not stopped the store.
        var first = Store.Buy(_pack.CreatePackItem(), null)
            .OnStateChanged(static _ => throw new FormatException("Nobody knows what to do with it"));
        _pack.BaseStoreInfo = new(1, null, null, null, TimeSpan.Zero);
        Profile.SoftCurrency = 1;
        var second = Store.Buy(_pack.CreatePackItem(), null);
        Frames(2);
        Assert.Equal((true, Store.OrderState.Claimed, 0), (first.IsFaulted, second.State, Profile.SoftCurrency));
    }

    /// <summary>The next coupon may become active while an order with the last one is still under way.</summary>
    [Fact]
    public void AnOrderUsesUpOnlyItsOwnCoupon()
    {
        var data = App.IapDiscountCoupons.OfType<PackCouponData>().First();
        var (full, reduced) = (App.Packs[data.CouponerizingMap[0].key], App.Packs[data.CouponerizingMap[0].value]);
        // Both packs get the same price and an hour's delivery. Whichever the coupon leads to, the
        // order is still pending after the five seconds below.
        full.BaseStoreInfo = reduced.BaseStoreInfo = new(1, null, null, null, TimeSpan.FromHours(1));
        (Profile.SoftCurrency, Profile.VipEndingDate) = (10, App.ServerTime.AddDays(9));
        Profile.PendingDiscountCoupons = new([data.CreateItem()]);
        // A separate item from the same data as the pending one. The two differ only as objects,
        // which is why NotSame is used below.
        Profile.DiscountCoupon = data.CreateItem();
        Profile.DiscountCoupon.ExpireTime = App.ServerTime.AddDays(1);
        // The tuple is evaluated from left to right, so the coupon is remembered before the
        // purchase can replace it.
        var (used, order) = (Profile.DiscountCoupon, Store.Buy(full.CreatePackItem(), null));
        for (var i = 0; i < 5; i++)
        {
            Time.Offset += TimeSpan.FromSeconds(1);
            Frame();
        }
        Assert.Equal(Store.OrderState.PendingDelivery, order.State);
        Assert.NotSame(used, Profile.DiscountCoupon);
        // The next coupon is in place with its time still ahead, so the pending order has not used
        // it up.
        Assert.True(Profile.DiscountCoupon!.ExpireTime > App.ServerTime.AddHours(1));
    }

    /// <summary>Near the end of VIP, the payment service is asked whether the subscription was renewed.</summary>
    [Theory]
    [InlineData(30, true)]
    [InlineData(-30, true)]
    [InlineData(180, false)]
    public void ARenewalIsAskedFor(int minutesLeft, bool isAsked)
    {
        Iap.BuySubscription(ForMoney("Premium Month").IapId!.ToString(), "");
        Frames(3);
        // Set before the manager is added, so its first look finds this date. Half an hour before
        // or after the end leads to a renewal of about a month; three hours before is too early,
        // and the date stays.
        Profile.VipEndingDate = App.ServerTime.AddMinutes(minutesLeft);
        App.Instance.Object.Add(new SubscriptionManager());
        Frames(3);
        Assert.Equal((isAsked, isAsked), (Profile.VipEndingDate > App.ServerTime.AddDays(29), Profile.Paying));
    }

    private static void SignIn(UniqueId? other = null)
    {
        var user = SignedIn.Newcomer();
        user.id = other ?? user.id;
        App.InitializeUserProfile(user);
        Store.Initialize(Profile, [], null);
    }

    /// <summary>Reloads the profile, and returns its record of the order. Not inlined, so that no variable of the test refers to
    /// that.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static WeakReference SignInWith(Store.Order order)
    {
        // A separate object with the same content and id, as if read from storage. Only a weak
        // reference to it is returned, so the caller can't keep it alive.
        var recorded = new Store.Order(order.Buyable, order.DeliverTime!.Value, order.DeliverTime.Value, App.ServerTime, null)
        {
            UniqueId = order.UniqueId,
        };
        App.InitializeUserProfile(SignedIn.Newcomer());
        // Cleared first, so that the record is the profile's only order, and filled before the
        // store takes the profile over.
        Profile.Orders.Clear();
        Profile.Orders.Add(recorded);
        Store.Initialize(Profile, [], null);
        return new(recorded);
    }

    private static Store.BuyableInfo ForMoney(string product, bool hasVipInfo = false) =>
        new(null, null, null, GameData.Current.Products.First(known => known.Name == product), TimeSpan.Zero, hasVipInfo: hasVipInfo);

    /// <summary>
    /// Keeps the answer to itself until the test gives it, so that frames can pass and balances
    /// change while the question is open.
    /// </summary>
    private sealed class SlowClerk : Store.IClerk
    {
        /// <summary>
        /// Null until a question has been asked, so a frame has to run before a test can call it.
        /// </summary>
        public Action<bool>? Answered { get; private set; }

        public void Confirm(Store.Order order)
        {
        }

        public void ShowProgress(LocalizationKey words, float seconds = 0)
        {
        }

        public void ShowContents(IReadOnlyList<ChestRewards> opened, bool isDoubled = false)
        {
        }

        public void ShowGift(Email.Annex gift, List<ChestRewards> opened)
        {
        }

        public void HandOut(List<ChestRewards> opened)
        {
        }

        public void Ask(string thing, LocalizationKey? content, IReadOnlyList<Store.Cost> costs, Action<bool> answered) =>
            Answered = answered;
    }
}
