/*
 * Buys items, claims the resulting orders and collects rewards tied to purchases. The Buy methods
 * differ only in the type they pass to Buy, which sends the item with the game's current balances
 * under the profile's lock. ClaimOrder takes the same lock, so a claim made right after a purchase
 * waits until that purchase's answer has been handled. Refused purchases and order claims raise
 * ProfileUpdateFailed, because the game may already have applied them.
 */
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Server.Routes;
using Duskroll.Shop;
using Duskroll.Tracking;

namespace Duskroll.Server;

/// <summary>Purchases, delivered orders, and rewards for buying.</summary>
public sealed partial class MetagameHandlerClient
{
    /// <summary>Asks the server to approve a purchase for real money before the payment. Sends nothing and returns false when
    /// <paramref name="ackData"/> has no type.</summary>
    public NetworkCoroutineTask<bool> Acknowledge(IReadOnlyDictionary<string, object>? ackData)
    {
        // The entries are added after the common members and the player's id, so an entry with the
        // same key replaces that member.
        if (ackData?.ContainsKey("type") == true)
            return Tell(MetagameHandler.ServerAck, Hold.Profile, [.. ackData.Select(entry => (entry.Key, (object?)entry.Value))]);
        Log.Warning("Purchase not acknowledged: its data have no type");
        // Callers get a task in this case too, and can wait for it as for a sent request.
        return this.StartNetworkTask<bool>(Nothing());
    }

    public NetworkCoroutineTask<Order?> BuyTank(UniqueId tankId, Store.Currency currency) => Buy("tank", tankId, currency);

    public NetworkCoroutineTask<Order?> BuyTankUpgrade(UniqueId upgradeId, Store.Currency currency) => Buy("upgrade", upgradeId, currency);

    public NetworkCoroutineTask<Order?> BuyDecal(UniqueId customId, Store.Currency currency) => Buy("decal", customId, currency);

    public NetworkCoroutineTask<Order?> BuyPattern(UniqueId customId, Store.Currency currency) => Buy("pattern", customId, currency);

    public NetworkCoroutineTask<Order?> BuyTechUpgrade(UniqueId upgradeId, Store.Currency currency) =>
        Buy("techUpgrade", upgradeId, currency);

    /// <summary>Buys one or more of a pack as a single order.</summary>
    public NetworkCoroutineTask<Order?> BuyPack(UniqueId packId, Store.Currency currency, int count = 1) =>
        Buy("pack", packId, currency, count);

    /// <summary>Claims a delivered order. The message is created late because the order's id arrives with the answer to its purchase, which
    /// may still be pending.</summary>
    public NetworkCoroutineTask<bool> ClaimOrder(Store.Order order, DateTime claimedAt)
    {
        // The time and the balance are taken at the moment of the claim, not after the wait for
        // the lock, when other requests may have changed the balance. Only the order's id is read
        // late.
        var (timestamp, hardCurrency) = (ToServerTime(claimedAt), User?.HardCurrency);
        return Tell(StoreHandler.ClaimItem, Hold.ProfileElseResync | Hold.WrittenLate, () =>
        {
            // Still possible after the wait, for example when the purchase was refused and brought
            // no id.
            if (order.UniqueId == default)
                Analytics.OrderClaimError(order);
            return CreateUserIdMessage(("timestamp", timestamp), ("hardCurrency", hardCurrency), ("orderId", order.UniqueId));
        });
    }

    [Unused]
    public NetworkCoroutineTask<RemoteOffers?> GetActiveRemoteOffers() =>
        Ask<RemoteOffers>(
            StoreHandler.GetActiveRemoteOffers,
            Hold.Nothing,
            ("countryCode", Region.Id),
            ("locale", Region.Locale),
            ("protocolVersion", BuildInfo.AppVersion),
            ("buildNumber", BuildInfo.BuildNumber),
            ("willNotifySawOffer", true));

    public NetworkCoroutineTask<bool> SawRemoteOffer(UniqueId offerId) =>
        Tell(StoreHandler.SawRemoteOffer, Hold.ProfileElseResync, ("offerId", offerId));

    /// <summary>
    /// Doesn't wait for the lock, yet counts as a change: GetLatestUserProfile waits for it, and a
    /// refusal raises ProfileUpdateFailed besides giving null.
    /// </summary>
    public NetworkCoroutineTask<HcRewardCouponInfo?> ClaimHcRewardCoupon(UniqueId rewardId) =>
        Ask<HcRewardCouponInfo>(
            StoreHandler.ClaimHcRewardCoupon,
            Hold.ElseResync,
            () => CreateUserIdMessage(("rewardId", rewardId), ("hardCurrency", SignedIn.HardCurrency)));

    public NetworkCoroutineTask<bool> WillRestorePurchases() => Tell(StoreHandler.WillRestorePurchases, Hold.Nothing);

    /// <summary>
    /// Unlike the two claims below, this one is sent without the lock and may overlap other
    /// requests.
    /// </summary>
    public NetworkCoroutineTask<ClanWarRewards?> ClaimFirstIapBonus() =>
        Ask<ClanWarRewards>(StoreHandler.ClaimNewFirstIapRewards, Hold.Nothing);

    public NetworkCoroutineTask<ClanWarRewards?> ClaimNewVipReward() => Ask<ClanWarRewards>(StoreHandler.ClaimNewVipRewards, Hold.Profile);

    public NetworkCoroutineTask<ClanWarRewards?> ClaimMultiPacksReward() =>
        Ask<ClanWarRewards>(StoreHandler.ClaimMultiPacksReward, Hold.Profile);

    /// <summary>
    /// Ends without yielding a value, so the task that runs it keeps the default result, false.
    /// </summary>
    private static System.Collections.IEnumerator Nothing()
    {
        yield break;
    }

    /// <summary>
    /// The balances are those at the time the message is created, before the wait for the lock. A
    /// second purchase made while the first is pending therefore doesn't reflect the first one's
    /// answer. The count is 1 except for packs.
    /// </summary>
    private NetworkCoroutineTask<Order?> Buy(string type, UniqueId itemId, Store.Currency currency, int count = 1) =>
        Ask<Order>(StoreHandler.BuyItem, Hold.ProfileElseResync, () => CreateUserIdMessage(
            ("type", type),
            ("itemId", itemId),
            ("softCurrency", SignedIn.SoftCurrency),
            ("hardCurrency", SignedIn.HardCurrency),
            ("techPoints", SignedIn.TechPoints),
            ("equippedTankTechPoints", SignedIn.EquippedTankTechPoints),
            ("equippedTankId", SignedIn.EquippedTankId),
            ("currencyType", Store.GetCurrencyString(currency)),
            ("packNum", count)));
}
