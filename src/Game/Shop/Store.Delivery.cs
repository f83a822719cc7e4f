using System.Collections;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Tracking;

namespace Duskroll.Shop;

// Delivery of purchases, skipping it for gold, and claiming.
public sealed partial class Store
{
    /// <summary>Returns when a delivery arrives for the signed-in player. VIP makes it faster.</summary>
    public static DateTime CalculateDeliverTimeVip(DateTime deliverOriginal, DateTime deliverTimeNoVip, DateTime boughtTime) =>
        App.UserProfile is { HasVip: true }
            ? deliverTimeNoVip.SpedUp(boughtTime, App.UserProfileData.UpgradeSpeedMultiplier)
            : deliverOriginal;

    /// <summary>Total duration of the delivery without VIP.</summary>
    public static TimeSpan GetOrderNoVipDeliveryTime(Order order) => AtLeastZero(order.DeliverTimeNoVip - order.BoughtTime);

    public static TimeSpan GetOrderRemainingTime(Order order) => AtLeastZero(order.DeliverTime - App.ServerTime);

    public static TimeSpan GetOrderRemainingTimeNoVip(Order order) => AtLeastZero(order.DeliverTimeNoVip - App.ServerTime);

    /// <summary>Remaining time with VIP, or what it would be. Zero once VIP players can claim the order for free.</summary>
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

    /// <summary>Price for skipping the remaining time, in gold.</summary>
    public static int GetSkipDeliveryCost(TimeSpan remaining) =>
        App.UserProfile is not { } buyer || remaining.TotalSeconds <= buyer.MinTimeToClaim ? 0
            : SkipDeliveryCost.Of(remaining, App.UserProfileData.SkipDeliveryCosts);

    /// <summary>Price for claiming the order now, in gold; null when it hasn't been paid yet.</summary>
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

    /// <summary>Claims an order, and skips its remaining delivery time for gold. The task ends with the server's answer. It is cancelled
    /// when the player declines, and faults when the order can't be claimed.</summary>
    public Task ClaimOrder(Order order, bool skipConfirmation = false) =>
        new Operation(this, Deliver(order, skipConfirmation, thenClaim: true));

    /// <summary>Skips the remaining delivery time without claiming the order.</summary>
    [Unused]
    public Task TurnOrder(Order order, bool skipConfirmation = false) =>
        new Operation(this, Deliver(order, skipConfirmation, thenClaim: false));

    private static TimeSpan AtLeastZero(TimeSpan? time) => time > TimeSpan.Zero ? time.Value : TimeSpan.Zero;

    /// <summary>Orders of a replaced profile can't be claimed.</summary>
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
            // The order may have arrived meanwhile, or the gold may have been spent.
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
        if (!thenClaim || order.State != OrderState.Delivered)
            yield break;
        CompleteOrder(order);
        yield return order.Answer;
        yield return order.ClaimAnswer;
        if (order.ClaimAnswer?.Failure is { } failure)
            throw failure;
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
