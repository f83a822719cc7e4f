/*
 * Turns purchases, order claims, respawns, recharges and offers into analytics events. The public
 * ItemPurchased overloads meet in the private one, which names the item, reports balance changes
 * through ReportPurchase and hands the price to SendBuyEvent; real money goes on from there to
 * SendIapEvent. Balances are read from App.UserProfile at the moment of the call, so timing
 * matters: the contents of a pack are reported before they are credited, the gold for a claim
 * after it is deducted. Payment milestones go through SendBracketOnce, which relies on flags in
 * Preferences.
 */
using System.Globalization;
using Duskroll.Data;
using Duskroll.Engine.Storage;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Shop;

namespace Duskroll.Tracking;

// Events about purchases and payments.
public static partial class Analytics
{
    /// <summary>Price at which a player's first week of VIP is reported.</summary>
    private const int TrialPrice = 1;

    /// <summary>
    /// Bracket bounds in whole dollars, ascending. PayTagOf pairs each with its neighbour, so a
    /// bound belongs to the bracket it opens: 30 gives "30_100".
    /// </summary>
    private static readonly int[] _payTags = [1, 30, 100, 500, 10000];
    /// <summary>
    /// Days since registration at which a new RechargeDay bracket begins. SendBracketOnce needs
    /// them ascending.
    /// </summary>
    private static readonly int[] _relativeDaysLevel = [0, 1, 2, 3, 7, 15, 30];
    /// <summary>
    /// Total payments in whole dollars at which a new TotalRecharge bracket begins, ascending as
    /// well. A total of 60 is reported as TotalRecharge_50_100.
    /// </summary>
    private static readonly int[] _rechargeLevel = [1, 10, 50, 100, 200, 500, 800];

    /// <summary>
    /// The count as third argument selects the private overload, so the order's own currency and
    /// number of pieces are reported.
    /// </summary>
    public static void ItemPurchased(Store.Order order, bool successful, string? failedReason) =>
        ItemPurchased(order.Buyable, order.Currency, order.Count, successful);

    /// <summary>
    /// For callers that don't say how the item was paid: the currency comes from the item's base
    /// store info.
    /// </summary>
    public static void ItemPurchased(Store.IBuyable storeItem, bool successful, string? failedReason) =>
        ItemPurchased(storeItem, storeItem.BaseStoreInfo.Currency, successful, failedReason);

    public static void ItemPurchased(Store.IBuyable storeItem, Store.Currency currency, bool successful, string? failedReason) =>
        ItemPurchased(storeItem, currency, count: 1, successful);

    /// <summary>
    /// Without a profile there are neither balances nor an equipped tank to report, so the purchase
    /// is dropped. The reported price covers the whole order: three pieces at 200 give 600.
    /// </summary>
    private static void ItemPurchased(Store.IBuyable storeItem, Store.Currency currency, int count, bool successful)
    {
        if (App.UserProfile is not { } profile)
            return;
        // The price without current sales.
        var price = (storeItem is TankData.Item or TankCustomsData.Item ? profile.GetBuyableInfo(storeItem) : storeItem.StoreInfo)
            .GetCost(currency) * count;
        // The kind labels the balance changes, the name goes into the buy event.
        var (kind, name) = Describe(storeItem, profile);
        // A failed purchase moves no currency, so balance changes are reported only on success.
        if (successful)
            ReportPurchase(storeItem, kind, currency, count, profile);
        if (storeItem is TankData.Item.BuyablePartUpgrade)
            AnalyticsEventX.UpgradeBought();
        // The first VIP week goes out as 1 whatever its store price. The subscription flag lets
        // SendBuyEvent leave out renewals.
        SendBuyEvent(
            name, currency, IsFirstVipWeek(storeItem, profile) ? TrialPrice : price, successful,
            isSubscription: storeItem.StoreInfo.IapId is { Type: IapId.IapType.Subscription });
        if (successful)
            AnalyticsEventX.BoughtProduct(currency);
    }

    /// <summary>Reports a claimed order, possibly finished early for gold.</summary>
    public static void OrderClaimed(Store.Order order)
    {
        if (App.UserProfile is not { } profile)
            return;
        // The prefix is the tank equipped at the time of the claim, which may have changed since
        // the order was placed.
        var name = order.Buyable is INamed named ? $"{profile.EquippedTank?.Name}_{named.Name}" : "unknown";
        // Only upgrades have a level; other items are sent with "-1".
        var level = LevelOf(order.Buyable) ?? "-1";
        // No claim cost counts as 0, which marks an ordinary claim in the steps below.
        var cost = Store.GetOrderClaimCost(order, true) ?? 0;
        // The old balance is rebuilt by adding the cost to the current one, so the gold has to be
        // deducted before this call. With 70 gold left after paying 30, the event carries 100 and
        // 70. An ordinary claim uses the key Price instead of PriceGems and sends 0 for both
        // balances.
        Report(nameof(OrderClaimed), ("ItemId", name), ("UpgradeLevel", level), (cost > 0 ? "PriceGems" : "Price", cost),
            ("PlayerGemsOld", cost > 0 ? profile.HardCurrency + cost : 0), ("PlayerGemsNew", cost > 0 ? profile.HardCurrency : 0));
        if (cost <= 0)
            return;
        // Spending is a negative change here, while the buy event below takes the same cost as a
        // positive price.
        CurrencyVariation(Store.Currency.Hard, "InstantDelivery", -cost, profile.HardCurrency);
        SendBuyEvent(name, Store.Currency.Hard, cost, true);
    }

    /// <summary>Reports an attempt to claim an order before the server has confirmed its purchase.</summary>
    public static void OrderClaimError(Store.Order order) =>
        Report(nameof(OrderClaimError), App.UserProfile == null ? [] : [("UserId", PlayerId)]);

    public static void AttemptBuyProduct(Store.Order order)
    {
        // Only attempts with real money are passed on.
        if (order.Currency == Store.Currency.Iap)
            AnalyticsEventX.AttemptBuyProduct();
    }

    /// <summary>
    /// Expects a positive cost. Without a profile the balance is sent as 0 and the event still goes
    /// out.
    /// </summary>
    public static void InstantRespawn(int cost)
    {
        CurrencyVariation(Store.Currency.Hard, nameof(InstantRespawn), -cost, App.UserProfile?.HardCurrency ?? 0);
        SendBuyEvent("Respawn", Store.Currency.Hard, cost, true);
        AnalyticsEventX.InstantRespawn();
    }

    public static void SendStoreBuyThinkingLogEvent(string type, string itemId, string name, string currencyType, int costNum) =>
        Track(
            "store_buy", ("goods_type", type), ("goods_id", itemId), ("goods_name", name), ("cost_type", currencyType),
            ("cost_num", costNum));

    /// <summary>
    /// Track drops the event when there is no profile, but the log line is written either way. The
    /// same holds for the two methods that follow.
    /// </summary>
    public static void GetIntegralChannelThinkingLogEvent(string channel, int amout)
    {
        Track("GetIntegralChannel", ("GetIntegralChannel_channel", channel), ("GetIntegralChannel_amout", amout));
        Duskroll.Engine.Log.Info($"Gained {amout} season tokens from {channel}");
    }

    public static void IntegralExchangeCommodityThinkingLogEvent(UniqueId packId, int cost)
    {
        Track("IntegralExchangeCommodity", ("IntegralExchangeCommodity_packId", packId), ("IntegralExchangeCommodity_cost", cost));
        Duskroll.Engine.Log.Info($"Pack {packId} bought for {cost} season tokens");
    }

    public static void BuyPassportForIntegral(decimal price)
    {
        Track("BuyIntegralPassport", ("BuyIntegralPassport_price", price));
        // The invariant culture keeps the decimal point in the log the same on every device: 9.99
        // never becomes 9,99.
        Duskroll.Engine.Log.Info(string.Create(CultureInfo.InvariantCulture, $"Season pass bought for {price} dollars"));
    }

    /// <summary>
    /// The three recharge events take their shared values from PaymentOf, so a payment's start and
    /// outcome can be matched by order_id.
    /// </summary>
    public static void SendRechargeThinkingLogEvent(
        string order_id, string pay_type, decimal pay_amount, string pay_reason, bool is_first_pay) =>
        Track("recharge", PaymentOf(order_id, pay_type, pay_amount, pay_reason, is_first_pay));

    public static void SendRechargeSuccessThinkingLogEvent(
        string order_id, string pay_type, decimal pay_amount, string pay_reason, bool is_first_pay) =>
        Track("recharge_success", PaymentOf(order_id, pay_type, pay_amount, pay_reason, is_first_pay));

    /// <summary>
    /// The reason is appended after the shared values, which keeps their positions equal in all
    /// three events.
    /// </summary>
    public static void SendRechargeFailThinkingLogEvent(
        string order_id, string pay_type, decimal pay_amount, string pay_reason, bool is_first_pay, string fail_reason) =>
        Track("recharge_fail", [.. PaymentOf(order_id, pay_type, pay_amount, pay_reason, is_first_pay), ("fail_reason", fail_reason)]);

    public static void ClaimFirstRecharge() => SendAndTrack("ClaimNewFirstRecharge");

    public static void OfferDidBuy(string offerType, string offerId, int buyCount) =>
        Report(nameof(OfferDidBuy), ("OfferType", offerType), ("OfferId", offerId), ("BuyCount", buyCount));

    public static void SendPackShow(PackItemData data) => SendToServices("PackShow", ("Name", data.Name));

    public static void SendPackTigger(PackItemData data) => SendToServices("PackTrigger", ("Name", data.Name));

    public static void ClaimOrderByUpgradeDiscount(int cost) => Track("claim_order_by_upgradeDiscount", ("cost", cost));

    public static void SendClaimMultiPacksReward() => Track("claim_multiPacks_reward");

    /// <summary>Reports the step that the player's total payments have reached, each once.</summary>
    public static void SendTotalRecharge()
    {
        // Testers' payments would distort the figures. Only the bracket reached now is sent: a
        // jump from 10 to 100 dollars skips TotalRecharge_50_100.
        if (!Environment.isTester && App.UserProfile is { } profile)
            SendBracketOnce("TotalRecharge", ExpenseOf(profile), _rechargeLevel);
    }

    public static void SendCumulativeRechargeLevel(float level) => Track("cumulative_recharge_gear", ("gear_level", level));

    /// <summary>
    /// The arguments are evaluated before Track checks for a profile, hence the null-conditional
    /// access.
    /// </summary>
    public static void SendClaimAccRechargeThinkingLogEvent(string target) =>
        Track("accRecharge_cliam", ("target", target), ("pool_id", App.UserProfile?.CurrentAccRecharge.poolId));

    public static void StoreButtonClicked(string source) => Report(nameof(StoreButtonClicked), ("PlayerId", PlayerId), ("Source", source));

    /// <summary>
    /// Report needs no profile, so the popup is also reported without one, with null balances.
    /// </summary>
    public static void ShowDebtPopup(string kind) => Report(
        nameof(ShowDebtPopup),
        ("Kind", kind),
        ("PlayerId", PlayerId),
        ("Fiu", FirstInstallId),
        ("PlayerHardCurrency", App.UserProfile?.HardCurrency),
        ("PlayerSoftCurrency", App.UserProfile?.SoftCurrency));

    /// <summary>
    /// True only for a subscription with a claimable of exactly seven days, bought by a player
    /// whose VIP start date is still unset. It has to be evaluated before the purchase sets that
    /// date; a 30-day subscription keeps its normal price.
    /// </summary>
    private static bool IsFirstVipWeek(Store.IBuyable item, LocalProfile profile) =>
        profile.VipInitialDate == default && item.StoreInfo.IapId is { Type: IapId.IapType.Subscription }
            && item.Claimables.OfType<LocalProfile.IVipChange>().Any(static vip => vip.Duration == TimeSpan.FromDays(7));

    /// <summary>Reports spent currency or real money.</summary>
    private static void SendBuyEvent(string name, Store.Currency currency, int price, bool successful, bool isSubscription = false)
    {
        // The cast matters: SendToServices sorts values by type, and an int would be sent as text
        // instead of as an amount.
        if (currency == Store.Currency.Soft || (currency == Store.Currency.Hard && successful))
            SendToServices("SpendVCurrency", ("item_name", name), ("v_currency_name", currency.ToString()), ("value", (double)price));
        // Renewals of a running subscription aren't reported.
        if (currency == Store.Currency.Iap && successful && !(isSubscription && App.UserProfile is { HasVip: true }))
            SendIapEvent(name, price);
    }

    /// <summary>
    /// Expects whole US dollars, since the currency is fixed in both events. Testers and calls
    /// without a profile are left out.
    /// </summary>
    private static void SendIapEvent(string name, int price)
    {
        if (Environment.isTester || App.UserProfile is not { } profile)
            return;
        Recorders.AppsFlyer.SendEvent("af_purchase", new Dictionary<string, string>
        {
            ["af_content_id"] = name,
            ["af_revenue"] = price.ToString(CultureInfo.InvariantCulture),
            ["af_currency"] = "USD",
        });
        SendToServices(
            "PurchaseInfo", ("Name", name), ("PayTag", PayTagOf(profile)), ("currency", "USD"), ("price", (double)price),
            ("value", (double)price));
        // Counts payments on this device; the counter is stored, so it survives a restart.
        var preferences = Host.Current.Get<Preferences>();
        preferences.Set("RechargeTime", preferences.GetInt("RechargeTime") + 1);
        // Fractions of a day count: 2.5 days after registration gives RechargeDay_2_3, a payment
        // within the first 24 hours RechargeDay_0_1.
        SendBracketOnce("RechargeDay", (App.ServerTime - profile.RegisterDate).TotalDays, _relativeDaysLevel);
        // MinValue means no earlier payment, so there is no interval. LastPayTime must still hold
        // the previous payment here, or the interval would be 0. Only full days count: 47 hours
        // give 1.
        if (profile.LastPayTime != DateTime.MinValue)
            SendToServices("PayIntervalDays", ("Days", (App.ServerTime - profile.LastPayTime).Days));
    }

    /// <summary>
    /// Zip yields the pairs 1 to 30, 30 to 100 and so on, lower bound included and upper bound
    /// excluded. ExpenseOf rounds up, so 0.99 becomes 1 and gives "1_30", while 0 lies below the
    /// first pair and gives "nonpayer".
    /// </summary>
    private static string PayTagOf(LocalProfile profile)
    {
        var expense = ExpenseOf(profile);
        return _payTags.Zip(_payTags.Skip(1)).Where(b => b.First <= expense && expense < b.Second).Select(b => $"{b.First}_{b.Second}")
            .FirstOrDefault("nonpayer");
    }

    /// <summary>Reports once in which bracket a value falls; the last one is open.</summary>
    private static void SendBracketOnce(string prefix, double value, int[] steps)
    {
        // Finds the highest step reached, which is right only if the steps ascend. A value below
        // the first step gives -1 and nothing is sent.
        var i = Array.FindLastIndex(steps, step => step <= value);
        // The name is also the key of the stored flag. Changing a step therefore creates new
        // names, which installations that reported the old bracket send again. The open bracket
        // has no upper part: TotalRecharge800.
        if (i >= 0)
            SendToServicesOnce(i == steps.Length - 1 ? $"{prefix}{steps[i]}" : $"{prefix}_{steps[i]}_{steps[i + 1]}");
    }

    /// <summary>
    /// Keep the order of the values: Raise passes them to observers without their keys.
    /// </summary>
    private static (string Key, object? Value)[] PaymentOf(string order, string type, decimal amount, string reason, bool isFirst) =>
        [("order_id", order), ("pay_type", type), ("pay_amount", amount), ("pay_reason", reason), ("is_first_pay", isFirst)];

    /// <summary>
    /// The order of the arms decides. PackItemData.Item stands before BuyablePackData.Item because
    /// a pack can be both, and INamed comes late because it would catch more specific items. Within
    /// packs, the starter category wins over a chest pack, and a chest pack over the energy
    /// category.
    /// </summary>
    private static (string Kind, string Name) Describe(Store.IBuyable item, LocalProfile profile) => item switch
    {
        TankData.Item tank => ("Tank", tank.Name),
        TankData.Item.BuyablePartUpgrade upgrade => ("Upgrade", $"{profile.EquippedTank?.Name}_{upgrade.PartName}"),
        TankData.Item.BuyableTechTreeUpgrade upgrade => ("TechTreeUpgrade", $"{profile.EquippedTank?.Name}_{upgrade.Node.Name}"),
        PackItemData.Item pack => (pack.AnalyticsCategory switch
        {
            PackItemData.PackAnalyticsCategory.StarterPack => "StarterPack",
            _ when pack.Category == PackItemData.PackCategory.ChestPack => "BuyChest",
            PackItemData.PackAnalyticsCategory.EnergyPack => "EnergyPack",
            _ => "Pack",
        }, pack.Name),
        BuyablePackData.Item pack => ("Pack", pack.Name),
        TankDecalData.Item decal => ("Decal", decal.Name),
        TankPatternData.Item pattern => ("Pattern", pattern.Name),
        INamed named => ("unknown", named.Name),
        _ => ("unknown", "unknown"),
    };

    private static string? LevelOf(Store.IBuyable? item) => item switch
    {
        TankData.Item.BuyablePartUpgrade upgrade => upgrade.Level.ToString(CultureInfo.InvariantCulture),
        TankData.Item.BuyableTechTreeUpgrade upgrade => upgrade.Level.ToString(CultureInfo.InvariantCulture),
        _ => null,
    };

    /// <summary>
    /// Items without a case here cause no balance event.
    /// </summary>
    private static void ReportPurchase(Store.IBuyable item, string kind, Store.Currency currency, int count, LocalProfile profile)
    {
        switch (item)
        {
            case BuyablePackData.Item pack:
                // What the pack brings is reported before what it cost.
                ReportContents(pack, currency, count, profile);
                // Real money has no balance in the game, so there is no spending to report.
                if (currency != Store.Currency.Iap)
                    LogCurrencyVariationBuyable(kind, currency, item, null, profile, count);
                break;
            case TankData.Item or TankCustomsData.Item:
                // Passes the price in the paid currency, which then replaces the item's own prices
                // in each event.
                LogCurrencyVariationBuyable(kind, currency, item, item.StoreInfo.GetCost(currency), profile);
                break;
            case TankData.Item.BuyablePartUpgrade or TankData.Item.BuyableTechTreeUpgrade:
                // Null lets each price of the upgrade stand for itself.
                LogCurrencyVariationBuyable(kind, currency, item, null, profile);
                break;
        }
    }

    /// <summary>Reports the silver and gold in a bought pack. They aren't credited yet, so the new balances are computed.</summary>
    private static void ReportContents(BuyablePackData.Item pack, Store.Currency currency, int count, LocalProfile profile)
    {
        // Only a PackItemData.Item has rates that depend on the currency paid; other packs use the
        // plain ones.
        var rates = pack is PackItemData.Item sold ? Store.GetRates(sold, currency) : PackRates.Plain;
        // Running copies, so that several gains in one pack build on each other without touching
        // the profile: from 100, gains of 50 and 30 report 150 and then 180.
        var (hard, soft) = (profile.HardCurrency, profile.SoftCurrency);
        foreach (var gain in pack.Claimables.OfType<LocalProfile.ICurrencyChange>())
        {
            // The rate applies to one pack's gain and the result is multiplied by the count. Gains
            // of zero send nothing.
            if (count * rates.CountGold(gain.HardCurrency) is > 0 and var gold)
                CurrencyVariation(Store.Currency.Hard, "Pack", gold, hard += gold);
            if (count * rates.CountSilver(gain.SoftCurrency) is > 0 and var silver)
                CurrencyVariation(Store.Currency.Soft, "Pack", silver, soft += silver);
        }
    }

    /// <summary>Items with two prices are reported twice, both times in the currency that was paid. The evaluations rely on that.</summary>
    private static void LogCurrencyVariationBuyable(
        string kind, Store.Currency currency, Store.IBuyable item, int? cost, LocalProfile profile, int count = 1)
    {
        // For an item priced at 50 gold and 2000 silver and paid in gold, a given cost of 50
        // yields two events of -50, one with the gold and one with the silver balance. With a null
        // cost they are -50 and -2000, both labelled as gold.
        var info = item.StoreInfo;
        ReportSpending(info.HardCurrency, profile.HardCurrency);
        ReportSpending(info.SoftCurrency, profile.SoftCurrency);
        // Tech points belong to the upgrade's tank, so the balance is read there and not from the
        // profile.
        if (item is TankData.Item.BuyableTechTreeUpgrade upgrade)
            ReportSpending(info.TechPoints, upgrade.Tank.TotalTechPoints);

        // The item's price decides whether an event is sent, the cost only replaces its amount.
        // Three pieces at 200 give -600.
        void ReportSpending(Store.CurrencyValue price, int balance)
        {
            if (price.Value > 0)
                CurrencyVariation(currency, kind, -count * (cost ?? price.Value), balance);
        }
    }
}
