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

    public static void GetIntegralChannelThinkingLogEvent(string channel, int amount) => Report("integral_channel", channel, amount);
}
