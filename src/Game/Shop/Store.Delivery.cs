using System.Collections;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Tracking;

namespace Duskroll.Shop;

// What was paid is delivered in its time, or at once for gold, and then claimed.
public sealed partial class Store
{
    /// <summary>When a delivery comes to the signed-in player: earlier with VIP.</summary>
    public static DateTime CalculateDeliverTimeVip(DateTime deliverOriginal, DateTime deliverTimeNoVip, DateTime boughtTime) =>
        App.UserProfile is { HasVip: true }
            ? deliverTimeNoVip.SpedUp(boughtTime, App.UserProfileData.UpgradeSpeedMultiplier)
            : deliverOriginal;

    /// <summary>How long the whole delivery takes without VIP.</summary>
    public static TimeSpan GetOrderNoVipDeliveryTime(Order order) => AtLeastZero(order.DeliverTimeNoVip - order.BoughtTime);

    public static TimeSpan GetOrderRemainingTime(Order order) => AtLeastZero(order.DeliverTime - App.ServerTime);

    public static TimeSpan GetOrderRemainingTimeNoVip(Order order) => AtLeastZero(order.DeliverTimeNoVip - App.ServerTime);

    /// <summary>What is left, or would be with VIP; nothing once VIPs finish it for free.</summary>
    public static TimeSpan GetOrderRemainingTimeVip(Order order)
    {
        var left = order.Vip
            ? GetOrderRemainingTime(order)
            : order.BoughtTime + GetOrderNoVipDeliveryTime(order).Times(1.0 / App.UserProfileData.UpgradeSpeedMultiplier) - App.ServerTime
                ?? default;
        return left.TotalSeconds <= (App.UserProfile?.MinTimeToClaim ?? 0) ? TimeSpan.Zero : left;
    }

    [Unused]
    public static TimeSpan GetActualOrderRemainingTime(Order order) =>
        order.Vip ? GetOrderRemainingTimeVip(order) : GetOrderRemainingTimeNoVip(order);

    /// <summary>What it costs in gold not to wait so long.</summary>
    public static int GetSkipDeliveryCost(TimeSpan remaining) =>
        App.UserProfile is not { } buyer || remaining.TotalSeconds <= buyer.MinTimeToClaim ? 0
            : SkipDeliveryCost.Of(remaining, App.UserProfileData.SkipDeliveryCosts);

    /// <summary>What it costs to have the order now; none for one that isn't paid yet.</summary>
    public static int? GetOrderClaimCost(Order order, bool checkDiscount)
    {
        if (order.State == OrderState.Delivered)
            return 0;
        if (!order.DeliverTime.HasValue)
            return null;
        var upgrade = order.Buyable as TankData.Item.BuyablePartUpgrade;
        if (upgrade != null && upgrade.PartUpgrade.UniqueId == App.UserProfileData.FreeUpgradeId)
            return 0;
        var cost = GetSkipDeliveryCost(GetOrderRemainingTime(order));
        return checkDiscount && upgrade != null ? App.ActivityData.PriceOfHaste(cost, upgrade.Tank.Data.Tier) : cost;
    }

    [Unused]
    public static bool CanClaimOrder(Order order) => FindClaimObstacle(order) == OrderError.None;

    public static bool ShouldDisplayClaimConfirmationPopUp(Order order) =>
        ShouldDisplayPurchasePopUp(GetOrderClaimCost(order, true) ?? 0, Currency.Hard);

    /// <summary>Hands out what was ordered; what is still under way is paid for first. The task ends when that is done, is cancelled
    /// when the player thinks better of it, and else tells with an <see cref="OrderException"/> what stands in the way.</summary>
    public Task ClaimOrder(Order order, bool skipConfirmation = false) =>
        new Operation(this, Deliver(order, skipConfirmation, thenClaim: true));

    /// <summary>The same, but leaves the delivered order to be claimed.</summary>
    [Unused]
    public Task TurnOrder(Order order, bool skipConfirmation = false) =>
        new Operation(this, Deliver(order, skipConfirmation, thenClaim: false));

    private static TimeSpan AtLeastZero(TimeSpan? time) => time > TimeSpan.Zero ? time.Value : TimeSpan.Zero;

    /// <summary>An order of a former profile is nobody's any more.</summary>
    private static OrderError FindClaimObstacle(Order order) =>
        order.IsFinished || order.State is not (OrderState.PendingDelivery or OrderState.Delivered)
            || App.UserProfile?.Orders.Contains(order) != true ? OrderError.NotAvailable
        : GetOrderClaimCost(order, true) > App.UserProfile?.HardCurrency ? OrderError.NotEnoughCurrency
        : OrderError.None;

    private static void RequireClaimable(Order order)
    {
        if (FindClaimObstacle(order) is not OrderError.None and var error)
            throw new OrderException(error, null);
    }

    private IEnumerator Deliver(Order order, bool skipConfirmation, bool thenClaim)
    {
        RequireClaimable(order);
        if (!skipConfirmation && ShouldDisplayClaimConfirmationPopUp(order))
        {
            yield return Ask("", null, new Cost(Currency.Hard, () => GetOrderClaimCost(order, true) ?? 0));
            // While he thought about it, it may have come by itself, or the gold may have gone elsewhere.
            RequireClaimable(order);
        }
        if (order.State == OrderState.PendingDelivery)
        {
            var cost = GetOrderClaimCost(order, true) ?? 0;
            if (cost < GetOrderClaimCost(order, false))
                Analytics.ClaimOrderByUpgradeDiscount(cost);
            _buyer!.HardCurrency -= cost;
            order.Deliver();
        }
        if (thenClaim && order.State == OrderState.Delivered)
            CompleteOrder(order);
    }

    private void CompleteOrder(Order order)
    {
        var buyer = _buyer!;
        if (order.Buyable is IBuyableLimit limit)
            buyer.PurchaseCounts[limit.PurchaseId] = buyer.PurchaseCounts.GetValueOrDefault(limit.PurchaseId) + order.Count;
        order.WillClaim(_now);
        (CurrentBuyable, CurrentCurrency) = (order.Buyable, order.Currency);
        try
        {
            for (var i = 0; i < order.Count; i++)
                buyer.Claim(order.Buyable);
        }
        finally
        {
            CurrentBuyable = null;
        }
        order.Claim();
    }
}
