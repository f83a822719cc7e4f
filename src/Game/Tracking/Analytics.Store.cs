using Duskroll.Shop;

namespace Duskroll.Tracking;

// What is bought.
public static partial class Analytics
{
    public static void AttemptBuyProduct(Store.Order order) => Report(nameof(AttemptBuyProduct), order);

    public static void ItemPurchased(Store.Order order, bool successful, string? failedReason) =>
        Report(nameof(ItemPurchased), order, successful, failedReason);

    public static void OrderClaimed(Store.Order order) => Report(nameof(OrderClaimed), order);

    public static void SendStoreBuyThinkingLogEvent(string type, string itemId, string name, string currencyType, int costNum) =>
        Report("store_buy", type, itemId, name, currencyType, costNum);

    public static void SendRechargeThinkingLogEvent(string orderId, string currency, decimal amount, string reason, bool isFirst) =>
        Report("recharge", orderId, currency, amount, reason, isFirst);

    public static void SendRechargeFailThinkingLogEvent(string orderId, string currency, decimal amount, string reason, bool isFirst, string failure) =>
        Report("recharge_fail", orderId, currency, amount, reason, isFirst, failure);

    public static void SendRechargeSuccessThinkingLogEvent(string orderId, string currency, decimal amount, string reason, bool isFirst) =>
        Report("recharge_success", orderId, currency, amount, reason, isFirst);

    public static void SendTotalRevenueThinkingLogEvent(decimal dollars) => Report("total_revenue", dollars);

    public static void SendTotalLastPayTimeThinkingLogEvent() => Report("last_pay_time");

    public static void SendTotalFirstPayTimeThinkingLogEvent() => Report("first_pay_time");

    public static void GetIntegralChannelThinkingLogEvent(string channel, int amount) => Report("integral_channel", channel, amount);
}
