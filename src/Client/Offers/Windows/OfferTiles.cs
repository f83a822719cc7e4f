using Duskroll.Engine.Interface;
using Duskroll.Engine.Storage;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Ui;

namespace Duskroll.Offers.Windows;

/// <summary>A pack, and until when it is on offer; without that its own time counts, which begins when the player sees it.</summary>
public readonly record struct PackOffer(PackItemData Pack, DateTime? End);

/// <summary>The largest of the store's timed offers that this player can have now.</summary>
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

/// <summary>What fits the player as he is now: one pack of each type, and of all types a few at once. The others wait until there is room,
/// and have their whole time then. The first of each type comes up by itself, once in a run of the game.</summary>
[HomePart(HomeEdge.OfferStrip, 30)]
public sealed class ConditionPackTiles : HomeList<PackOffer>
{
    /// <summary>So many begin together; one more when the moment brings it.</summary>
    private const int MostAtOnce = 2;

    /// <summary>What is for now or never.</summary>
    private static readonly ConditionType[] _ofTheMoment =
    [
        ConditionType.Comeback, ConditionType.RankPromotion, ConditionType.Festival, ConditionType.EnergyLack,
        ConditionType.SoftLack, ConditionType.HardLack, ConditionType.TechLack,
        ConditionType.LoseChain, ConditionType.LoseChainPVP, ConditionType.TankUpgrade, ConditionType.TankPromotion,
    ];

    /// <summary>What there always is takes nobody's place.</summary>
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
            if (!running.Contains(type) && count >= (_ofTheMoment.Contains(type) ? MostAtOnce + 1 : MostAtOnce))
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
        // Silver and VIP for gold are always there: each of their packs is told of once.
        var toldKey = type is ConditionType.Coins or ConditionType.Level
            ? $"{ConditionPackController.ActivityPackKey}Told_{pack.UniqueId}"
            : null;
        if (isUpgrade
            ? !profile.MultiPacksTutorialDone || profile.alreadyShowedByPack.GetValueOrDefault(pack.UniqueId)
            : shown.Contains(type) || (toldKey != null && kept.GetInt(toldKey) > 0))
            return;
        if (App.ScreenManager?.EnqueueOffer<OfferWindow>(
            PriorityOf(type), Present, () => !pack.HasExpired() && profile.isPackAvailable(pack.CreatePackItem(), false),
            pack.Name) != true)
            return;
        if (isUpgrade)
            profile.alreadyShowedByPack[pack.UniqueId] = true;
        else
            shown.Add(type);

        void Present(OfferWindow window)
        {
            window.Present(pack);
            if (toldKey != null)
                kept.Set(toldKey, 1);
        }
    }

    private static WindowPriority PriorityOf(ConditionType type) => type switch
    {
        ConditionType.Level or ConditionType.Coins or ConditionType.Gold or ConditionType.Energy
            or ConditionType.MilitaryToken => WindowPriority.ConditionPackCommon,
        ConditionType.Festival or ConditionType.TankUpgrade => WindowPriority.ConditionPackFestival,
        < ConditionType.TankUpgrade => WindowPriority.ConditionPointPack,
        _ => WindowPriority.ConditionPackEventHard,
    };

    /// <summary>For which types a window has come up in this run.</summary>
    private sealed class Shown
    {
        public HashSet<ConditionType> Types { get; } = [];
    }
}

/// <summary>What is sold while an event runs.</summary>
[HomePart(HomeEdge.OfferStrip, 25)]
public sealed class SeasonPackTiles : HomeList<PackOffer>
{
    protected override IEnumerable<PackOffer> Find(LocalProfile profile) =>
        SeasonPacks.FindOffered(profile).Select(static pack => new PackOffer(pack, OfferWindow.FindEventEnd(pack)));

    protected override Widget Make(PackOffer thing) => new PackTile(thing);
}
