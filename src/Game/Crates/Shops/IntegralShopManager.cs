/*
 * Keeps the server's description of the season shop in one field, from which opening, packs,
 * limits and coin counts are derived. Fetch replaces it whenever the base class syncs, and OnFrame
 * drops it together with the player's tokens once the end date has passed. Tokens are credited
 * through AddIntegralForInventory and spent through ExchangeTken, which changes the inventory and
 * the purchase counts only after the server has answered.
 */
using System.Collections;
using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Server;
using Duskroll.Shop;
using Duskroll.Tracking;

namespace Duskroll.Crates.Shops;

/// <summary>The season's shop: opening time, goods and purchases. Its tokens expire with the season.</summary>
public sealed class IntegralShopManager : SyncedManager<IntegralShopManager>, IIntegralShopManager
{
    private const double Second = 1;

    /// <summary>
    /// Null until a first fetch succeeds and again after the season ends, so readers need a
    /// fallback or a preceding IsInActivityTime check.
    /// </summary>
    private IntegralShopMetadata? _metadata;
    private double _nextLook;

    /// <summary>Raised when the shop's data has changed or the season is over.</summary>
    public event Action? IntegralMetadataRefreshed;

    public event Action? IntegralShopFinishExchangeToken;

    public static IntegralTokenData? Coin => App.TankTokenDatas.OfType<IntegralTokenData>().FirstOrDefault();

    [Unused]
    public IntegralShopMetadata? Metadata => _metadata;

    /// <summary>Season coins that come with a purchase. Only payments in real money bring any.</summary>
    public static int CountCoinsOf(Store.IBuyable thing) => App.Store.GetSellingCurrency(thing) == Store.Currency.Iap
        ? App.IntegralShopManager?.StoreBuyableInfoGetIntegralNumber(thing.BaseStoreInfo) ?? 0
        : 0;

    /// <summary>
    /// Both dates must be set, and both bounds are exclusive. True therefore proves that the data
    /// and its two dates are not null, which Proportion, StarTime and EndTime rely on.
    /// </summary>
    public bool IsInActivityTime =>
        _metadata is { enable: true, StartDate: { } start, EndDate: { } end } && start < App.ServerTime && App.ServerTime < end;

    /// <summary>
    /// A levelUnlocked that is not among the player levels counts as a required level of 0.
    /// </summary>
    public bool IsUnlockLevel => IsInActivityTime && App.UserProfile is { } profile
        && profile.PlayerLevel.Level >= (App.PlayerLevels.Get(_metadata!.levelUnlocked)?.Level ?? 0);

    public bool IsUnlcokActive => IsUnlockLevel;

    /// <summary>Number of the player's tokens; 0 outside the season.</summary>
    public int CurrentAmount =>
        _metadata == null || _metadata.StartDate > App.ServerTime || _metadata.EndDate < App.ServerTime
            || App.UserProfile is not { } profile ? 0
        : profile.Inventory.OfType<IntegralTokenData.Item>().Sum(profile.Inventory.GetAmount);

    /// <summary>Tokens granted per dollar spent.</summary>
    public int Proportion => IsUnlcokActive ? _metadata!.proportion : 0;

    [Unused]
    public TimeSpan TimeRemaining => _metadata?.EndDate is { } end && end > App.ServerTime ? end - App.ServerTime : TimeSpan.MinValue;

    [Unused]
    public DateTime StarTime => IsUnlcokActive ? _metadata!.StartDate!.Value : default;

    /// <summary>
    /// DateTime.MinValue while the shop is closed or the player's level is too low.
    /// </summary>
    public DateTime EndTime => IsUnlcokActive ? _metadata!.EndDate!.Value : default;

    [Unused]
    public DateTime IntegralStorePackResetTime => App.ServerTime.Date.AddDays(1);

    public IReadOnlyDictionary<UniqueId, IntegralShopMetadata.IntegralStorePack> AllPacks => _metadata?.packs ?? [];

    public IReadOnlyDictionary<UniqueId, int> PurchasedPacks => _metadata?.userIntegralStore?.buyPacks ?? [];

    /// <summary>True when the player can afford an item that isn't sold out.</summary>
    public bool HasCanBuyIntegralShopPack => IsUnlcokActive && CurrentAmount is var coins
        && AllPacks.Any(pack => pack.Value.costTokenNum <= coins && RemainingPurchaseTimesForPack(pack.Key) > 0);

    /// <summary>Remaining purchases of a pack; <see cref="int.MaxValue"/> without a limit.</summary>
    public int RemainingPurchaseTimesForPack(UniqueId packId)
    {
        var bought = PurchasedPacks.GetValueOrDefault(packId);
        // A pack that isn't offered gives its purchases negated, so 2 recorded ones give -2 and a
        // test for more than 0 fails. For an offered pack, a buyLimit of 0 means no limit, and a
        // limit of 5 with 2 bought leaves 3.
        return !AllPacks.TryGetValue(packId, out var pack) ? -bought : pack.buyLimit == 0 ? int.MaxValue : pack.buyLimit - bought;
    }

    public int StoreBuyableInfoGetIntegralNumber(Store.BuyableInfo info) =>
        IsUnlcokActive && info.IapId is { } product ? CoinsOf(product) : 0;

    /// <summary>0 for subscriptions.</summary>
    public int IapOrderGetIntegralNumber(Store.Order order) =>
        IsUnlcokActive && order.Buyable.BaseStoreInfo.IapId is { Type: not IapId.IapType.Subscription } product ? CoinsOf(product) : 0;

    /// <summary>Buys a pack for tokens. The caller shows the contents; they are credited once the server has agreed.</summary>
    public Task<ClanWarRewards> ExchangeTken(UniqueId packId, int num) => this.StartTask<ClanWarRewards>(ExchangeTokenTask(packId, num));

    public void AddIntegralForInventory(int amount)
    {
        if (Coin is not { } coin || !IsUnlcokActive || App.UserProfile is not { } profile || amount <= 0)
            return;
        profile.Inventory.Add(coin.GetItem(), amount, false);
        App.MissionsManager?.UpdateMission();
        Analytics.GetIntegralChannelThinkingLogEvent("BuyIapGetIntegral", amount);
    }

    protected override IEnumerator Fetch()
    {
        // The old data is kept until the new one arrives, since prices depend on it.
        var request = App.GetMetagameHandlerClient().GetIntegralShopMetadata();
        yield return request;
        if (request.Outcome is { } told)
        {
            _metadata = told;
            IntegralMetadataRefreshed?.Invoke();
        }
        // The last value yielded tells FetchWithRetries whether to try again; after a failure the
        // old data is still in place.
        yield return request.Valid;
    }

    protected override void OnFrame()
    {
        if (Clock.UnscaledTime < _nextLook)
            return;
        // Limits the check of the end date to about once a second, at a pace that doesn't follow
        // the game's time scale.
        _nextLook = Clock.UnscaledTime + Second;
        if (_metadata?.EndDate is not { } end || end > App.ServerTime)
            return;
        // Cleared before the event is raised, so that listeners already find the shop closed. It
        // also keeps this branch from running again until a fetch has stored new data.
        _metadata = null;
        RemoveAllIntegralForInventory();
        IntegralMetadataRefreshed?.Invoke();
        App.UserProfile?.Touch();
        // Forced, because an earlier success would otherwise end the retry loop before it fetched
        // anything.
        Sync(force: true);
    }

    /// <summary>
    /// Rounds up to whole coins: a price of 4.99 at a Proportion of 10 gives 49.9, hence 50.
    /// </summary>
    private int CoinsOf(IapId product) => (int)Math.Ceiling(product.ExpectedPriceDollars * Proportion);

    private void RemoveAllIntegralForInventory()
    {
        if (App.UserProfile is not { } profile)
            return;
        // Iterates over a copy, since the loop removes from the inventory it was read from.
        foreach (var coin in profile.Inventory.OfType<IntegralTokenData.Item>().ToList())
            profile.Inventory.Remove(coin, profile.Inventory.GetAmount(coin));
        App.MissionsManager?.UpdateMission();
    }

    private IEnumerator ExchangeTokenTask(UniqueId packId, int num)
    {
        // Remembered so that a profile replaced during the request can be told apart afterwards.
        var payer = App.UserProfile;
        var request = App.GetMetagameHandlerClient().ExchangeToken(packId, num);
        yield return request;
        var crates = request.Demand()!;
        // The pack can be gone by now, for example when OnFrame dropped the data during the
        // request. Its cost is then unknown here, so a resync is requested instead of a local
        // payment, and the crates are still returned.
        if (!AllPacks.TryGetValue(packId, out var pack))
        {
            App.ResyncServer();
            yield return crates;
            yield break;
        }
        // A profile that was loaded meanwhile already includes the payment.
        if (payer == App.UserProfile && Coin is { } coin)
            payer!.Inventory.Remove(coin.GetItem(), pack.costTokenNum * num);
        Analytics.IntegralExchangeCommodityThinkingLogEvent(packId, pack.costTokenNum * num);
        // Finding the pack above proves that _metadata is set. A missing purchase record is
        // created and stored, so that PurchasedPacks and the remaining count include this
        // purchase.
        var bought = (_metadata!.userIntegralStore ??= new()).buyPacks ??= [];
        bought[packId] = bought.GetValueOrDefault(packId) + num;
        App.MissionsManager?.UpdateMission();
        IntegralShopFinishExchangeToken?.Invoke();
        App.UserProfile?.Touch();
        yield return crates;
    }
}
