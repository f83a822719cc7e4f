using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Tracking;

namespace Duskroll.Shop;

/// <summary>Tells the account server what the store does: that something was paid, and that it was claimed. The store has done it
/// already; what the server refuses, a fresh profile takes back.</summary>
public static class OrderReporter
{
    private static MetagameHandlerClient Server => App.GetMetagameHandlerClient();

    private static LocalizedTextsCommon.ProccessingLocalizationKeys Words => App.CommonLocalizedTexts.ProccessingKeys;

    private static Store.IClerk? Clerk => Host.Current.Find<Store.IClerk>();

    /// <summary>Once for each profile. Its orders are the store's only as long as they are in it.</summary>
    public static void Follow(LocalProfile profile)
    {
        profile.Orders.Added += StoreOrderAdded;
        profile.Orders.StateChanged += UpdateOnOrderStateChanged;
        profile.Orders.Finished += StoreOrderCompleted;
    }

    private static void StoreOrderAdded(Store.Order order)
    {
        // He was told once. The page where he was to pay may have gone with the connection, and nobody would take the words away.
        if (order.IsCarriedOver)
            return;
        Analytics.AttemptBuyProduct(order);
        if (order is not { Currency: Store.Currency.Iap, Info.IapId: { } product })
            return;
        Analytics.SendRechargeThinkingLogEvent(
            product.ToString(), "USD", product.ExpectedPriceDollars, product.ToString(), App.UserProfile!.Paying);
        Clerk?.ShowProgress(Words.Processing);
    }

    private static void StoreOrderCompleted(Store.Order order)
    {
        if (order.IsFaulted)
            Analytics.ItemPurchased(order, false, order.Exception!.Message);
        if (order is not { Currency: Store.Currency.Iap, Info.IapId: { } product } || App.UserProfile is not { } profile)
            return;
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
        Analytics.SendRechargeSuccessThinkingLogEvent(
            product.ToString(), "USD", product.ExpectedPriceDollars, product.ToString(), profile.Paying);
        if (!profile.Paying || !profile.IsNewFirstIapBonusReceived)
        {
            profile.BecamePayingUser();
            Analytics.SendTotalFirstPayTimeThinkingLogEvent();
        }
        if (App.IntegralShopManager is { } season)
            season.AddIntegralForInventory(season.IapOrderGetIntegralNumber(order));
        OpenedCrates.ShowPaid();
        // What was paid between two connections may have been counted twice, or for a profile that another one replaces.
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
                TellPurchase(order);
                // The server counts the purchase itself: told of the count first, it would refuse the last one.
                for (var i = 0; i < order.Count && order.Buyable is PackItemData.Item pack; i++)
                    App.UserProfile!.updatePacksStates(pack);
                break;
            case Store.OrderState.WillClaim when !order.AutoClaim:
                TellClaim(order, order.ClaimedTime!.Value);
                break;
            case Store.OrderState.Claimed:
                Analytics.OrderClaimed(order);
                break;
        }
    }

    /// <summary>Real money is told by whoever has seen it, never by the game.</summary>
    private static void TellPurchase(Store.Order order)
    {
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
            order.Answer = request?.Then(reply =>
            {
                order.UniqueId = reply!.orderId;
                Report(order, category, id, name, order.Price);
            }) ?? order.Answer;
        }
    }

    /// <summary>The server knows the order by the number that it gave it, and that comes with the purchase's answer.</summary>
    private static void TellClaim(Store.Order order, DateTime claimedAt)
    {
        if (order.Answer is { } answer)
            answer.OnFinished(_ => Tell());
        else
            Tell();

        void Tell()
        {
            if (order.UniqueId != default)
                Server.ClaimOrder(order, claimedAt);
        }
    }

    private static void Complete(Store.Order order, BuyablePackData.Item pack, Order reply)
    {
        order.UniqueId = reply.orderId;
        // On a fast line the answer comes before the pack is handed out. If that fills the tank, the crates' fuel goes on top.
        if (reply is { chestRewards: { } rewards })
            order.OnFinished(_ => OpenCrates(order, pack, rewards, reply.chests));
    }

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
        if (pack is PackItemData.Item sold)
        {
            // The price without discounts, told with the first thing in it.
            var (category, price) =
                ($"{sold.Category}", pack.BaseStoreInfo.GetCost(
                    order.Currency == Store.Currency.Hard ? Store.Currency.Hard : Store.Currency.Soft) * order.Count);
            for (var i = 0; i < (opened is { Count: > 1 } ? crates.Count : Math.Min(crates.Count, 1)); i++)
                Report(order, category, crates[i].UniqueId, crates[i].TitleZhs, i == 0 ? price : 0);
            if (pack.Data.ClaimablesFactories.OfType<AmmoFactoryData>().FirstOrDefault()?.Ammo is { } ammo)
                Report(order, category, ammo.UniqueId, ammo.TitleZhs, price);
        }
        App.GetInventory();
    }

    /// <summary>Several of a kind open one after the other; those of a pack are opened by the player. All is his already.</summary>
    private static void HandleChestRewards(
        ChestData? crate, ChestRewards together, List<ChestRewards> opened, bool isOneKind, bool isDoubled)
    {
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
        profile.Reward(rewards, false);
        // Who bought it in a battle sees it at home.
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
