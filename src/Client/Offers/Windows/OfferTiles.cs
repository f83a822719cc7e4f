using Duskroll.Engine.Interface;
using Duskroll.Engine.Storage;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Ui;

namespace Duskroll.Offers.Windows;

/// <summary>A pack and the end of its offer. Null for packs whose own time starts when the player sees them.</summary>
public readonly record struct PackOffer(PackItemData Pack, DateTime? End);

/// <summary>The largest limited-time offer of the store that is available to this player.</summary>
[HomePart(HomeEdge.OfferStrip, 10)]
public sealed class StoreOfferTiles : HomeList<PackOffer>
{
    private const int BattlesBefore = 2;

    public static PackItemData? FindOffer(LocalProfile profile) => profile.Stats.Battles < BattlesBefore ? null : App.Packs.Where(pack =>
        pack is { Category: PackItemData.PackCategory.Offers, IsValid: true, IsForPlayer: true } && profile.IsRankUnlocked(pack)
        && pack.CreatePackItem() is var item && profile.IsPackUnlockedTournamentMedal(item)
        && App.Store.GetSellingCurrency(item) is not Store.Currency.Unknown and var currency
        && App.Store.CanBuy(item, currency) is Store.OrderError.None or Store.OrderError.NotEnoughCurrency && !pack.HasExpired())
        .MaxBy(static pack => pack.BaseStoreInfo.IapId?.ExpectedPriceTier ?? 0);

    protected override IEnumerable<PackOffer> Find(LocalProfile profile) =>
        FindOffer(profile) is { } offer ? [new(offer, null)] : [];

    protected override Widget Make(PackOffer thing) => new PackTile(thing);
}

/// <summary>Packs that fit the player's situation: one per type and a few at once; the others start later, with their full time. The first
/// pack of each type opens a window, once per start of the game.</summary>
[HomePart(HomeEdge.OfferStrip, 30)]
public sealed class ConditionPackTiles : HomeList<PackOffer>
{
    /// <summary>Maximum number of offers at a time, plus one of <see cref="_ofTheMoment"/>.</summary>
    private const int MaxOffersAtOnce = 2;

    /// <summary>Types that depend on a recent event and can't be postponed.</summary>
    private static readonly ConditionType[] _ofTheMoment =
    [
        ConditionType.Comeback, ConditionType.RankPromotion, ConditionType.Festival, ConditionType.EnergyLack,
        ConditionType.SoftLack, ConditionType.HardLack, ConditionType.TechLack,
        ConditionType.LoseChain, ConditionType.LoseChainPVP, ConditionType.TankUpgrade, ConditionType.TankPromotion,
    ];

    /// <summary>Permanent types, which don't count towards the limit.</summary>
    private static readonly ConditionType[] _always = [ConditionType.Level, ConditionType.Coins];

    private static readonly ConditionType[] _types =
    [
        .. _ofTheMoment,
        .. Enum.GetValues<ConditionType>().Except(_ofTheMoment).Except(_always),
        .. _always,
    ];

    protected override IEnumerable<PackOffer> Find(LocalProfile profile)
    {
        var controller = App.ConditionPackController;
        var running = _types.Where(controller.IsRunning).ToHashSet();
        var count = running.Except(_always).Count();
        foreach (var type in _types)
        {
            if (!running.Contains(type) && count >= (_ofTheMoment.Contains(type) ? MaxOffersAtOnce + 1 : MaxOffersAtOnce))
                continue;
            if (controller.GetActivePack(type) is not { } pack)
                continue;
            count += running.Contains(type) ? 0 : 1;
            PopUp(pack, type, profile);
            yield return new(pack, null);
        }
    }

    protected override Widget Make(PackOffer thing) => new PackTile(thing);

    private static void PopUp(PackItemData pack, ConditionType type, LocalProfile profile)
    {
        var (shown, kept) = (Host.Current.Get<Shown>().Types, Host.Current.Get<Preferences>());
        var isUpgrade = type == ConditionType.TankUpgrade;
        // Permanent offers: each pack is announced only once.
        var toldKey = type is ConditionType.Coins or ConditionType.Level
            ? $"{ConditionPackController.ActivityPackKey}Told_{pack.UniqueId}"
            : null;
        if (isUpgrade
            ? !profile.MultiPacksTutorialDone || profile.alreadyShowedByPack.GetValueOrDefault(pack.UniqueId)
            : shown.Contains(type) || (toldKey != null && kept.GetInt(toldKey) > 0))
            return;
        if (App.ScreenManager?.EnqueueOffer<OfferWindow>(
            PriorityOf(type), window => window.Present(pack),
            () => ConditionPackController.IsFor(pack, App.UserProfile!) && !pack.HasExpired()
                && App.UserProfile!.isPackAvailable(pack.CreatePackItem(), false),
            pack.Name,
            toldKey == null ? null : () => kept.Set(toldKey, 1),
            // The gift for a return is there for a day, and after a long absence everything else has waited longer.
            endsSoon: type == ConditionType.Comeback) != true)
            return;
        if (isUpgrade)
            profile.alreadyShowedByPack[pack.UniqueId] = true;
        else
            shown.Add(type);
    }

    private static WindowPriority PriorityOf(ConditionType type) => type switch
    {
        ConditionType.Level or ConditionType.Coins or ConditionType.Gold or ConditionType.Energy
            or ConditionType.MilitaryToken => WindowPriority.ConditionPackCommon,
        ConditionType.Festival or ConditionType.TankUpgrade => WindowPriority.ConditionPackFestival,
        < ConditionType.TankUpgrade => WindowPriority.ConditionPointPack,
        _ => WindowPriority.ConditionPackEventHard,
    };

    /// <summary>Types whose window was queued since the start of the game.</summary>
    private sealed class Shown : IPlayerState
    {
        public HashSet<ConditionType> Types { get; } = [];
    }
}

/// <summary>Packs that are sold during an event.</summary>
[HomePart(HomeEdge.OfferStrip, 25)]
public sealed class SeasonPackTiles : HomeList<PackOffer>
{
    protected override IEnumerable<PackOffer> Find(LocalProfile profile) =>
        SeasonPacks.FindOffered(profile).Select(static pack => new PackOffer(pack, OfferWindow.FindEventEnd(pack)));

    protected override Widget Make(PackOffer thing) => new PackTile(thing);
}
