using Duskroll.Data;
using Duskroll.Engine.Storage;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Tracking;

namespace Duskroll.Offers;

/// <summary>Chooses the conditional offers for the player, one pack per type. A pack that was shown stays until it expires or is bought,
/// also after a restart.</summary>
public sealed class ConditionPackController : IPlayerState
{
    private const string NotSet = "NOT-SET";
    private const int MinBattles = 3;

    private readonly Dictionary<ConditionType, List<PackItemData>> _packs = GameData.Current.Packs.Where(
        static pack => pack.ConditionType.HasValue)
        .GroupBy(static pack => pack.ConditionType!.Value).ToDictionary(static packs => packs.Key, static packs => packs.ToList());

    /// <summary>The last pack reported for each type, to avoid duplicate reports.</summary>
    private readonly Dictionary<ConditionType, PackItemData> _reported = [];

    public static string ActivityPackKey => $"{App.UserProfile!.PublicId}_ActiveConditionPack_";

    private static Preferences Kept => Host.Current.Get<Preferences>();

    /// <summary>Preference key of the pack shown for a type.</summary>
    public static string GetCurrentPackKey(ConditionType type) => $"{ActivityPackKey}{type}";

    public PackItemData? GetActivePack(ConditionType type)
    {
        if (App.UserProfile is not { Stats.Battles: >= MinBattles } profile || !_packs.TryGetValue(type, out var packs)
            || IsSoldByStore(type))
            return null;
        // A stable sort: equal packs keep the content's order.
        packs = _packs[type] = [.. packs.Order(Comparer<PackItemData>.Create(ConditionPackSort))];
        if (GetShownPack(type, packs) is { } shown && CanBuyPack(shown) && IsFor(shown, profile)
            && profile.isPackAvailable(shown.CreatePackItem(), false)
            && (type != ConditionType.TankUpgrade || (shown.CustomConditions.IsMeetConditions(type) && shown.IsValid)))
        {
            _reported.Remove(type);
            return shown;
        }
        var active = packs.Where(pack => CheckPackCondition(pack, type, profile)).ToList()
            .Find(pack => profile.isPackAvailable(pack.CreatePackItem(), true));
        // Reported once, since the method is called after every change of the profile.
        if (active != null && _reported.GetValueOrDefault(type) != active)
        {
            _reported[type] = active;
            Analytics.SendPackTigger(active);
        }
        return active;
    }

    /// <summary>True when a pack of this type was shown and is still available.</summary>
    public bool IsRunning(ConditionType type) => _packs.TryGetValue(type, out var packs) && GetShownPack(type, packs) != null;

    /// <summary>Starts the pack's time and keeps it as the type's offer; returns the end. Seasonal offers end with their event at the
    /// latest.</summary>
    public static DateTime Show(PackItemData pack)
    {
        if (pack.ConditionType is not { } type)
            return pack.StartOffer();
        if (pack.GetExpiration() is { } running)
            return running;
        var end = type == ConditionType.Comeback ? GetEndOfWelcome(pack, App.UserProfile!) : App.ServerTime + pack.ExpirationTime;
        if (type is ConditionType.Festival or ConditionType.TankUpgrade or (>= ConditionType.HardCurrencyEventNonPayer
            and <= ConditionType.ChestEventSuperPayer)
            && pack.LimitedTimeOffer is { IsLimitedTimeOffer: true, EndDate: { } last })
        {
            // Seasons follow the device's clock.
            last = App.ServerTime + (last - Host.Current.Clock.UtcNow);
            end = last < end ? last : end;
        }
        pack.StartOffer(end);
        Kept.Set(GetCurrentPackKey(type), pack.UniqueId.ToString());
        return end;
    }

    /// <summary>Without payments in real money, the store itself sells silver and VIP time for gold, so these offers would be
    /// duplicates.</summary>
    private static bool IsSoldByStore(ConditionType type) =>
        type is ConditionType.Coins or ConditionType.Level && !App.Store.CanMakePayments;

    /// <summary>Returns null when the shown pack has expired, and forgets it.</summary>
    private static PackItemData? GetShownPack(ConditionType type, List<PackItemData> packs)
    {
        var key = GetCurrentPackKey(type);
        var id = Kept.GetText(key, NotSet);
        if (id == NotSet || packs.Find(pack => pack.UniqueId.ToString() == id) is not { } shown)
            return null;
        // Not HasExpired: that resets an offer whose purchase cycle is over, and the pack would return without its conditions.
        if (shown.GetExpiration() > App.ServerTime)
            return shown;
        Kept.Set(key, NotSet);
        return null;
    }

    /// <summary>Checks the currency used here: packs may have prices in real money and gold.</summary>
    private static bool CanBuyPack(PackItemData pack)
    {
        var item = pack.CreatePackItem();
        return App.Store.GetSellingCurrency(item) is not Store.Currency.Unknown and var currency
            && App.Store.CanBuy(item, currency) == Store.OrderError.None;
    }

    /// <summary>The conditions are evaluated eagerly, in this order: evaluating an expired pack restarts its cycle.</summary>
    private static bool CheckPackCondition(PackItemData pack, ConditionType type, LocalProfile profile)
    {
        var canBuy = CanBuyPack(pack) && IsFor(pack, profile);
        var hasExpired = pack.HasExpired();
        var isShutOut = pack.ConflictPacks.Any(static other => other.GetExpiration() != null);
        var isMeant = pack.CustomConditions.IsMeetConditions(type) && pack.IsValid;
        return canBuy && !hasExpired && !isShutOut && isMeant && pack.CheckFirstTimeIgnore();
    }

    /// <summary>False when the player has no use for the contents, and for a gift whose return is too long ago.</summary>
    public static bool IsFor(PackItemData pack, LocalProfile profile) => PackUse.IsFor(pack, profile)
        && (pack.ConditionType != ConditionType.Comeback || App.ServerTime < GetEndOfWelcome(pack, profile));

    /// <summary>Returns until when the server grants a gift for the player's return.</summary>
    private static DateTime GetEndOfWelcome(PackItemData pack, LocalProfile profile) => profile.CameBack + pack.ExpirationTime;

    /// <summary>Sorts by currency (silver, gold, real money), then by descending price.</summary>
    private static int ConditionPackSort(PackItemData a, PackItemData b)
    {
        var (first, second) = (a.BaseStoreInfo, b.BaseStoreInfo);
        return first.Currency != second.Currency ? first.Currency - second.Currency
            : first.Currency switch
            {
                Store.Currency.Iap => second.IapId!.ExpectedPriceTier - first.IapId!.ExpectedPriceTier,
                Store.Currency.Hard => second.HardCurrency.Value - first.HardCurrency.Value,
                _ => 0,
            };
    }
}
