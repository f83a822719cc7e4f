/*
 * Follows a profile's orders through three events and passes them on to the server and to
 * analytics. On PendingDelivery the purchase is sent, and its answer brings the order's id, which
 * a later claim needs. Packs bought with game currency may also bring crates in the answer, which
 * are opened once the order has finished. Payments with real money are not sent from here; when
 * such an order completes, the payment is recorded in the profile and the paid crates are
 * requested.
 */
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Tracking;

namespace Duskroll.Shop;

/// <summary>Sends purchases and claims to the account server and to analytics (optimistic updates): the store applies them first, and the
/// profile is reloaded when the server refuses.</summary>
public static class OrderReporter
{
    private static MetagameHandlerClient Server => App.GetMetagameHandlerClient();

    private static LocalizedTextsCommon.ProccessingLocalizationKeys Words => App.CommonLocalizedTexts.ProccessingKeys;

    /// <summary>
    /// Null when no clerk is registered, so each use has to allow for that; orders are then
    /// reported without anything being shown.
    /// </summary>
    private static Store.IClerk? Clerk => Host.Current.Find<Store.IClerk>();

    /// <summary>Reports a profile's orders. Call this once for each profile.</summary>
    public static void Subscribe(LocalProfile profile)
    {
        // Handlers are only added, so a second call for the same profile would send each of its
        // purchases twice.
        profile.Orders.Added += StoreOrderAdded;
        profile.Orders.StateChanged += UpdateOnOrderStateChanged;
        profile.Orders.Finished += StoreOrderCompleted;
    }

    private static void StoreOrderAdded(Store.Order order)
    {
        // Carried-over orders have already shown the indicator, and nobody might hide it again after a reconnect.
        if (order.IsCarriedOver)
            return;
        // Comes before the currency check, so that attempts in every currency are counted; the
        // lines below are for real money only.
        Analytics.AttemptBuyProduct(order);
        if (order is not { Currency: Store.Currency.Iap, Info.IapId: { } product })
            return;
        Analytics.SendRechargeThinkingLogEvent(
            product.ToString(), "USD", product.ExpectedPriceDollars, product.ToString(), App.UserProfile!.Paying);
        Clerk?.ShowProgress(Words.Processing);
    }

    private static void StoreOrderCompleted(Store.Order order)
    {
        // Failures are reported here because UpdateOnOrderStateChanged skips faulted orders.
        // Successes are reported there, on PendingDelivery.
        if (order.IsFaulted)
            Analytics.ItemPurchased(order, false, order.Exception!.Message);
        if (order is not { Currency: Store.Currency.Iap, Info.IapId: { } product } || App.UserProfile is not { } profile)
            return;
        // The last case catches any other exception, so a new special case has to stand above it.
        var (words, seconds) = order.Exception switch
        {
            null => (Words.Done, 1),
            Store.OrderException { Error: Store.OrderError.CurrencyNotAvailable } => (Words.IapFailed, 2),
            Store.OrderException { Error: Store.OrderError.Canceled } => (Words.Canceled, 1),
            _ => (Words.Error, 1),
        };
        Clerk?.ShowProgress(words, seconds);
        if (order.IsFaulted)
        {
            Analytics.SendRechargeFailThinkingLogEvent(
                product.ToString(), "USD", product.ExpectedPriceDollars, product.ToString(), profile.Paying, order.Exception!.Message);
            return;
        }
        Analytics.SendTotalRevenueThinkingLogEvent(product.ExpectedPriceDollars);
        profile.LastPayTime = App.ServerTime;
        Analytics.SendTotalLastPayTimeThinkingLogEvent();
        // Comes before BecamePayingUser, so a first payment is reported with the player's status
        // from before it.
        Analytics.SendRechargeSuccessThinkingLogEvent(
            product.ToString(), "USD", product.ExpectedPriceDollars, product.ToString(), profile.Paying);
        // Also true for a paying player who hasn't received the first bonus yet; both flags must
        // be set to skip this.
        if (!profile.Paying || !profile.IsNewFirstIapBonusReceived)
        {
            profile.BecamePayingUser();
            Analytics.SendTotalFirstPayTimeThinkingLogEvent();
        }
        if (App.IntegralShopManager is { } season)
            season.AddIntegralForInventory(season.IapOrderGetIntegralNumber(order));
        // SendPurchase sends nothing for a pack paid with real money, so Complete doesn't run for
        // it and its crates have to be fetched here.
        OpenedCrates.ShowPaid();
        // The payment may have been applied twice, or to a profile that has been replaced.
        if (order.IsCarriedOver || !App.IsMetagameConnected)
            App.ResyncServer();
    }

    private static void UpdateOnOrderStateChanged(Store.Order order)
    {
        if (order.IsFaulted)
            return;
        switch (order.State)
        {
            case Store.OrderState.PendingDelivery:
                Analytics.ItemPurchased(order, true, null);
                // Sets order.Answer, which SendClaim waits for, so this has to happen before the
                // order reaches WillClaim.
                SendPurchase(order);
                // The server also counts the purchase. If it got the new count first, it would refuse the last purchase.
                for (var i = 0; i < order.Count && order.Buyable is PackItemData.Item pack; i++)
                    App.UserProfile!.updatePacksStates(pack);
                break;
            // Orders that claim themselves match no case in this state, so no claim is sent for
            // them.
            case Store.OrderState.WillClaim when !order.AutoClaim:
                SendClaim(order, order.ClaimedTime!.Value);
                break;
            case Store.OrderState.Claimed:
                Analytics.OrderClaimed(order);
                break;
        }
    }

    /// <summary>Sends a purchase. Payments with real money are reported by the platform's store instead.</summary>
    private static void SendPurchase(Store.Order order)
    {
        // Returns for real money too; otherwise the loop below would buy the pack's contents one
        // by one.
        if (order.Buyable is BuyablePackData.Item pack)
        {
            if (order.Currency != Store.Currency.Iap)
                order.Answer = Server.BuyPack(pack.UniqueId, order.Currency, order.Count).Then(reply => Complete(order, pack, reply!));
            return;
        }
        foreach (var claimable in order.Buyable.Claimables)
        {
            var (request, category, id, name) = claimable switch
            {
                TankData.Item tank => (Server.BuyTank(tank.Data.UniqueId, order.Currency), "Tank", tank.Data.UniqueId, tank.TitleZhs),
                TankPatternData.Item pattern => (Server.BuyPattern(
                    pattern.Data.UniqueId, order.Currency), "Pattern", pattern.Data.UniqueId, pattern.Data.TitleZhs),
                TankDecalData.Item decal => (Server.BuyDecal(
                    decal.Data.UniqueId, order.Currency), "Decal", decal.Data.UniqueId, decal.Data.TitleZhs),
                TankData.Item.BuyablePartUpgrade upgrade =>
                    (Server.BuyTankUpgrade(
                        upgrade.PartUpgrade.UniqueId,
                        order.Currency), "PartUpgrade", upgrade.PartUpgrade.UniqueId, $"{upgrade.Tank.TitleZhs}-{upgrade.Part.TitleZhs}"),
                TankData.Item.BuyableTechTreeUpgrade upgrade =>
                    (Server.BuyTechUpgrade(
                        upgrade.Node.UniqueId,
                        order.Currency), "TechUpgrade", upgrade.Node.UniqueId, $"{upgrade.Tank.TitleZhs}-{upgrade.Node.Type?.TitleZhs}"),
                _ => default((Task<Order?>?, string, UniqueId, string)),
            };
            // A claimable of another kind has no request: nothing is sent or reported for it, and
            // the order keeps the answer it had.
            order.Answer = request?.Then(reply =>
            {
                order.UniqueId = reply!.orderId;
                Report(order, category, id, name, order.Price);
            }) ?? order.Answer;
        }
    }

    /// <summary>Sends a claim after the answer to the purchase, which contains the order's id.</summary>
    private static void SendClaim(Store.Order order, DateTime claimedAt)
    {
        if (order.Answer is { } answer)
            answer.OnFinished(_ => Send());
        else
            Send();

        void Send()
        {
            // Checked when Send runs, not when the claim is made, since the reply sets the id. If
            // no reply has set it, the claim is only logged as an error.
            if (order.UniqueId != default)
                order.ClaimAnswer = Server.ClaimOrder(order, Server.FromServerTime(claimedAt));
            else
                Analytics.OrderClaimError(order);
        }
    }

    private static void Complete(Store.Order order, BuyablePackData.Item pack, Order reply)
    {
        // Set at once and not in the callback below, because a claim may be waiting for the id.
        order.UniqueId = reply.orderId;
        // With a fast connection the answer arrives before the pack's contents are added. These must come first: crates may exceed the
        // maximum energy, packs may not.
        if (reply is { chestRewards: { } rewards })
            order.OnFinished(_ => OpenCrates(order, pack, rewards, reply.chests));
    }

    /// <summary>
    /// Null, an empty list or a single crate goes the simple way, with rewards as the contents; two
    /// or more are handled as a list. Three packs of one crate count as one kind and are shown
    /// together, while one pack with two crates is handed out for the player to open.
    /// </summary>
    private static void OpenCrates(Store.Order order, BuyablePackData.Item pack, ChestRewards rewards, List<ChestRewards>? opened)
    {
        var crates = pack.Data.ClaimablesFactories.OfType<ChestFactoryData>().Select(factory => factory.ChestData).OfType<ChestData>()
            .ToList();
        var isDoubled = pack is PackItemData.Item { Category: PackItemData.PackCategory.ChestPack }
            && App.ActivityData.IsDoubleActivity(DoubleActivityType.Chest);
        if (opened is not { Count: > 1 })
            HandleChestReward(crates.FirstOrDefault(), rewards, isDoubled);
        else
            HandleChestRewards(crates.FirstOrDefault(), rewards, opened, isOneKind: order.Count > 1, isDoubled);
        // Every currency except Hard is priced as Soft here.
        if (pack is PackItemData.Item sold)
        {
            // Report the price without discounts, with the first item only.
            var (category, price) =
                ($"{sold.Category}", pack.BaseStoreInfo.GetCost(
                    order.Currency == Store.Currency.Hard ? Store.Currency.Hard : Store.Currency.Soft) * order.Count);
            // One report for each crate in the pack, or at most one if no more than one was
            // opened. A single pack of three crates for 100 reports 100, 0 and 0, so the sum stays
            // right; three packs of one crate report 300 once.
            for (var i = 0; i < (opened is { Count: > 1 } ? crates.Count : Math.Min(crates.Count, 1)); i++)
                Report(order, category, crates[i].UniqueId, crates[i].TitleZhs, i == 0 ? price : 0);
            if (pack.Data.ClaimablesFactories.OfType<AmmoFactoryData>().FirstOrDefault()?.Ammo is { } ammo)
                Report(order, category, ammo.UniqueId, ammo.TitleZhs, price);
        }
        App.GetInventory();
    }

    /// <summary>Adds the contents of several crates. Crates of one kind are opened automatically, those of a pack by the player.</summary>
    private static void HandleChestRewards(
        ChestData? crate, ChestRewards together, List<ChestRewards> opened, bool isOneKind, bool isDoubled)
    {
        // The profile gets the list of single crates; the combined rewards are used only for
        // analytics.
        App.UserProfile!.ChestsOpenedHandler(opened);
        Analytics.OpenChest(crate, 0, together);
        if (isOneKind)
            Clerk?.ShowContents(opened, isDoubled);
        else
            Clerk?.HandOut(opened);
    }

    private static void HandleChestReward(ChestData? crate, ChestRewards rewards, bool isDoubled)
    {
        var profile = App.UserProfile!;
        // The contents are added straight away in either case; only showing them can wait. Without
        // a clerk they are kept in the profile as during a battle.
        profile.Reward(rewards, false);
        // During a battle, keep the contents to show them at home.
        if (App.State != App.AppState.Battle && Clerk is { } clerk)
            clerk.ShowContents([rewards], isDoubled);
        else
            (profile.DailyChestRewardsData, profile.DailyChestData) = (rewards, crate);
        Analytics.OpenChest(crate, 0, rewards);
        Analytics.ChestTokens(rewards);
    }

    private static void Report(Store.Order order, string category, UniqueId id, string name, int price) =>
        Analytics.SendStoreBuyThinkingLogEvent(category, id.ToString(), name, order.Currency.ToString(), price);
}
