using Duskroll.Data;
using Duskroll.Engine.Storage;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Tracking;

namespace Duskroll.Offers;

/// <summary>Knows which pack of each type the player is offered now. Once he was shown one it stays until its time is over or it is
/// bought, also through restarts.</summary>
public sealed class ConditionPackController
{
    private const string NotSet = "NOT-SET";
    private const int LeastBattles = 3;

    private readonly Dictionary<ConditionType, List<PackItemData>> _packs = GameData.Current.Packs.Where(
        static pack => pack.ConditionType.HasValue)
        .GroupBy(static pack => pack.ConditionType!.Value).ToDictionary(static packs => packs.Key, static packs => packs.ToList());

    /// <summary>What was reported last for each type, and whom it waits for.</summary>
    private readonly Dictionary<ConditionType, (UniqueId Player, PackItemData Pack)> _reported = [];

    public static string ActivityPackKey => $"{App.UserProfile!.PublicId}_ActiveConditionPack_";

    private static Preferences Kept => Host.Current.Get<Preferences>();

    /// <summary>Under which the shown pack of a type is kept.</summary>
    public static string GetCurrentPackKey(ConditionType type) => $"{ActivityPackKey}{type}";

    public PackItemData? GetActivePack(ConditionType type)
    {
        if (App.UserProfile is not { Stats.Battles: >= LeastBattles } profile || !_packs.TryGetValue(type, out var packs)
            || IsSoldByStore(type))
            return null;
        // A stable sort: what compares equal keeps the content's order.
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
        // It is asked for with every change of the player.
        if (active != null && _reported.GetValueOrDefault(type) != (profile.PublicId, active))
        {
            _reported[type] = (profile.PublicId, active);
            Analytics.SendPackTigger(active);
        }
        return active;
    }

    /// <summary>Whether a pack of this type was shown to the player, and can still be had.</summary>
    public bool IsRunning(ConditionType type) => _packs.TryGetValue(type, out var packs) && GetShownPack(type, packs) != null;

    /// <summary>The player sees the pack: its time begins, and one of a type stays. Where the calendar ends an event earlier, the offer
    /// ends with it.</summary>
    public static DateTime Show(PackItemData pack)
    {
        if (pack.ConditionType is not { } type)
            return pack.StartOffer();
        if (pack.GetExpiration() is { } running)
            return running;
        var end = App.ServerTime + pack.ExpirationTime;
        if (type is ConditionType.TankUpgrade or (>= ConditionType.HardCurrencyEventNonPayer
            and <= ConditionType.ChestEventSuperPayer)
            && pack.LimitedTimeOffer is { IsLimitedTimeOffer: true, EndDate: { } last })
        {
            // Its days are counted by the device's clock.
            last = App.ServerTime + (last - Host.Current.Clock.UtcNow);
            end = last < end ? last : end;
        }
        pack.StartOffer(end);
        Kept.Set(GetCurrentPackKey(type), pack.UniqueId.ToString());
        Kept.Save();
        return end;
    }

    /// <summary>Silver and VIP for gold: without a store for real money its tabs sell both, and twice would be too much.</summary>
    private static bool IsSoldByStore(ConditionType type) =>
        type is ConditionType.Coins or ConditionType.Level && !App.Store.CanMakePayments;

    /// <summary>None when its time is over, and from then on there is none.</summary>
    private static PackItemData? GetShownPack(ConditionType type, List<PackItemData> packs)
    {
        var key = GetCurrentPackKey(type);
        var id = Kept.GetText(key, NotSet);
        if (id == NotSet || packs.Find(pack => pack.UniqueId.ToString() == id) is not { } shown)
            return null;
        if (!shown.HasExpired())
            return shown;
        Kept.Set(key, NotSet);
        Kept.Save();
        return null;
    }

    /// <summary>Here and now: a pack may have a price in real money and one in gold.</summary>
    private static bool CanBuyPack(PackItemData pack)
    {
        var item = pack.CreatePackItem();
        return App.Store.GetSellingCurrency(item) is not Store.Currency.Unknown and var currency
            && App.Store.CanBuy(item, currency) == Store.OrderError.None;
    }

    /// <summary>All but the last are asked in any case, in this order: a pack whose cycle is over begins anew when it is asked.</summary>
    private static bool CheckPackCondition(PackItemData pack, ConditionType type, LocalProfile profile)
    {
        var canBuy = CanBuyPack(pack) && IsFor(pack, profile);
        var hasExpired = pack.HasExpired();
        var isShutOut = pack.ConflictPacks.Any(static other => other.GetExpiration() != null);
        var isMeant = pack.CustomConditions.IsMeetConditions(type) && pack.IsValid;
        return canBuy && !hasExpired && !isShutOut && isMeant && pack.CheckFirstTimeIgnore();
    }

    /// <summary>Nothing in it is his already, or of no use to him.</summary>
    private static bool IsFor(PackItemData pack, LocalProfile profile) => PackUse.IsFor(pack, profile);

    /// <summary>For silver first, then for gold and for money, the dearest first.</summary>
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
