/*
 * Gathers what an announcement of a discount needs, with one factory method for each kind. A
 * factory returns null when its activity or offer has nothing to announce; otherwise it picks
 * examples and fills in texts, saving and end. These values are fixed at creation, whereas IsOn,
 * Go and Thing are delegates that run later, so IsOn can tell that a sale has since stopped.
 * OfCustoms and OfOffer share OfPaint, and pack sales get their examples from FindReduced.
 */
using Duskroll.Data;
using Duskroll.Engine.Models;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Garage.Windows;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Ui;
using static Duskroll.Shop.PackItemData;

namespace Duskroll.Offers.Windows;

/// <summary>Content of a discount's announcement. <paramref name="Off"/> is the discount as a fraction of the price.</summary>
public sealed record Sale(string Title, string Note, float Off, DateTime End, Func<bool> IsOn, string Verb, Action<ScreenManager> Go)
{
    /// <summary>
    /// Also bounds the searches for tanks and paint, which stop as soon as three have been found.
    /// </summary>
    private const int MaxExamples = 3;

    /// <summary>Factor by which the amount is multiplied instead of a lower price; 0 for a discount.</summary>
    public float Times { get; init; }

    /// <summary>Up to three reduced items that the player can use and doesn't own.</summary>
    public IReadOnlyList<SaleExample> Examples { get; init; } = [];

    /// <summary>Creates the 3D model beside the discount. Null shows the player's tank, with <see cref="Paint"/> if set.</summary>
    public Func<ModelKit, SceneObject?>? Thing { get; init; }

    /// <summary>
    /// Set by OfPaint when its first example is a pattern; null when that is a decal or there is
    /// none.
    /// </summary>
    public TankPatternData? Paint { get; init; }

    /// <summary>Discount on a category of packs.</summary>
    public static Sale? OfPacks(PackCategory category)
    {
        if (App.ActivityData.GetDiscountActivityByCategory(category) is not { } activity)
            return null;
        // Turned into a list because both the examples and the later creation of the model go
        // through it.
        var reduced = FindReduced(category).ToList();
        // The activity holds the fraction that remains to be paid, so 0.7 there becomes 0.3 off.
        return new(
            category switch
            {
                PackCategory.HardCurrency => Texts.SaleOfGold,
                PackCategory.ChestPack => Texts.SaleOfCrates,
                PackCategory.Ammo => Texts.SaleOfShells,
                _ => Texts.SaleOfSilver,
            },
            Texts.SaleOfPacksNote, 1 - activity.discount, Activity.StringToUTCDate(activity.endDate),
            () => App.ActivityData.IsDiscountActiveByCategory(category), VerbOf(category), _ => StoreWindow.Open(category))
        {
            Examples = [.. reduced.Take(MaxExamples).Select(static pack => pack.Example)],
            Thing = kit => MakeLargest(kit, reduced.Select(static pack => pack.Data)),
        };
    }

    public static Sale? OfTanks(LocalProfile profile)
    {
        if (App.ActivityData.tankDiscountActivity is not { } activity)
            return null;
        // Takes released tanks on sale that the player lacks and has the rank for, highest tier
        // first. Lacking the money is accepted, so a tank that is still too expensive is announced
        // too. Both order errors belong to one pattern, so the price must be reduced in either
        // case.
        var tanks = GameData.Current.Tanks.Where(
            tank => tank.IsReleased && !profile.HasTank(tank) && profile.IsRankUnlocked(tank) && App.ActivityData.FindSale(tank) != null)
            .OrderByDescending(static tank => tank.Tier).Select(static tank => tank.CreateItem())
                .Where(static tank => IsReduced(tank)
                    && App.Store.CanBuy(tank) is Store.OrderError.None or Store.OrderError.NotEnoughCurrency).Take(MaxExamples).ToList();
        // The sale is announced even if no tank passed the filter: the examples are then empty, Go
        // passes null and Thing stays null.
        return new(
            Texts.SaleOfTanks, Texts.SaleOfTanksNote,
            Store.SavingOn(Store.DiscountOffer.Type.Tank), Activity.StringToUTCDate(activity.endDate),
            static () => App.ActivityData.IsTankDiscountActivity(""),
            Texts.SeeTanks,
            menus => menus.OpenTanks(tanks.FirstOrDefault()?.Data))
        {
            Examples = [.. tanks.Select(static tank => SaleExample.Of(tank.Data.Thumbnail, tank.Title, tank))],
            Thing = tanks.Count == 0 ? null : kit => PackModels.MakeTank(tanks[0].Data),
        };
    }

    /// <summary>Discount on patterns and decals.</summary>
    public static Sale? OfCustoms(LocalProfile profile)
    {
        if (App.ActivityData.customItemDiscountActivity is not { } activity)
            return null;
        // Only paint with a sale of its own gets through here; OfPaint then also checks that the
        // price is really lower.
        return OfPaint(
            FindCustoms(profile).Where(static custom => App.ActivityData.FindSale(custom) != null),
            Texts.SaleOfPaint, Texts.SaleOfPaintNote, Store.SavingOn(Store.DiscountOffer.Type.Custom),
            Activity.StringToUTCDate(activity.endDate),
            static () => App.ActivityData.IsCustomItemDiscountActivity(""));
    }

    /// <summary>Discount on upgrades: on their price in silver, or on finishing them with gold.</summary>
    public static Sale? OfParts(bool isForSilver)
    {
        // Two separate activities share this text and target; the flag selects the activity, the
        // note, the saving and the check in IsOn.
        if ((isForSilver ? App.ActivityData.upgradeSoftDiscountActivity : App.ActivityData.upgradeDiscountActivity) is not { } activity)
            return null;
        // Missing or empty tiers give an empty text for the note.
        var tiers = activity.tiers is { Count: > 0 } told ? Wording.List(told.Select(static tier => $"{tier}")) : "";
        // The silver saving comes from the store, while the one for gold is computed from the
        // activity: 0.8 there means 0.2 off.
        return new(
            Texts.SaleOfParts, (isForSilver ? Texts.SaleOfPartsNote : Texts.SaleOfHasteNote).GetLocalized(tiers),
            isForSilver ? Store.SavingOn(Store.DiscountOffer.Type.Upgrade) : 1 - activity.discount,
            Activity.StringToUTCDate(activity.endDate),
            () => isForSilver ? App.ActivityData.IsUpgradeSoftDiscountActivity(-1) : App.ActivityData.IsHasteReducedFor(App.UserProfile),
            Texts.ToWorkshop, static menus => menus.OpenUpgrades());
    }

    /// <summary>Event that doubles the contents of packs.</summary>
    public static Sale? OfDouble(DoubleActivityType type)
    {
        if (App.ActivityData.doubleActivity is not { } activity)
            return null;
        var category = Store.CategoryOf(type);
        // Off is 0 because the price stays the same; Times carries the gain instead. Here the
        // activity's number is a percentage: 150 gives a factor of 1.5.
        return new(
            category switch
            {
                PackCategory.HardCurrency => Texts.MoreGold,
                PackCategory.ChestPack => Texts.MoreCrates,
                PackCategory.Ammo => Texts.MoreShells,
                _ => Texts.MoreSilver,
            },
            Texts.MoreNote, 0, App.ActivityData.DoubleActivityEndTime(type), () => App.ActivityData.IsDoubleActivity(type),
            VerbOf(category), _ => StoreWindow.Open(category))
        {
            // Crates and shells are always doubled; the rate only applies to money.
            Times = type is DoubleActivityType.Chest or DoubleActivityType.Ammo ? 2 : activity.discount / 100f,
            // The heap is shown even when its pack isn't sold now.
            Thing = kit => MakeLargest(
                kit, [
                    .. App.Packs.Where(pack => pack.Category == category && pack.Heap > 0),
                    .. StoreWindow.GetPacks(category).Select(static pack => pack.Data),
                ]),
        };
    }

    /// <summary>Discount for this player alone.</summary>
    public static Sale? OfOffer(Store.DiscountOffer offer, LocalProfile profile)
    {
        // Uses the first alert that has texts for an announcement; an offer without one isn't
        // announced.
        if (offer.Alerts.Find(static alert => alert.interstitial.HasValue) is not { interstitial: { } words } alert)
            return null;
        // The saving may depend on the tier of the equipped tank; -1 is passed when none is
        // equipped. Missing texts become empty.
        var (off, title, note) = (
            Store.SavingOn(alert.type, profile.EquippedTank?.Tier ?? -1), words.titleKey?.GetLocalized() ?? "",
            words.descriptionKey?.GetLocalized() ?? "");
        // Asks the offer on each call, so the answer follows its state after the announcement was
        // created.
        bool IsOn() => offer.Active;
        // Handled apart from the other types because paint comes with examples and opens at the
        // first of them.
        if (alert.type == Store.DiscountOffer.Type.Custom)
            return OfPaint(FindCustoms(profile), title, note, off, offer.EndDate, IsOn);
        // The cast in the first arm gives the switch its type, as lambdas without parameter types
        // have none to infer it from.
        var (verb, go) = alert.type switch
        {
            Store.DiscountOffer.Type.Tank => (Texts.SeeTanks, (Action<ScreenManager>)(static menus => menus.OpenTanks())),
            Store.DiscountOffer.Type.Upgrade => (Texts.ToWorkshop, static menus => menus.OpenUpgrades()),
            Store.DiscountOffer.Type.Chest => (Texts.OpenCrates, static _ => StoreWindow.Open(PackCategory.ChestPack)),
            _ => (Texts.ToStore, static _ => StoreWindow.OpenCards()),
        };
        return new(title, note, off, offer.EndDate, IsOn, verb, go);
    }

    private static Sale OfPaint(
        IEnumerable<TankCustomsData> customs, string title, string note, float off, DateTime end, Func<bool> isOn)
    {
        // Evaluated once, so the examples, the paint on the model and the item opened by Go belong
        // together.
        var reduced = customs.Where(static custom => IsReduced(custom.CreateItem())).Take(MaxExamples).ToList();
        return new(title, note, off, end, isOn, Texts.SeePaint, menus => menus.OpenCustoms(reduced.FirstOrDefault()))
        {
            Examples = [.. reduced.Select(static custom => SaleExample.Of(custom.Thumbnail, custom.Title, custom.CreateItem()))],
            Paint = reduced.FirstOrDefault() as TankPatternData,
        };
    }

    /// <summary>
    /// Goes through each collection from its end, with all patterns ahead of the decals. Since
    /// callers take only the first few, decals appear only when patterns run short.
    /// </summary>
    private static IEnumerable<TankCustomsData> FindCustoms(LocalProfile profile) =>
        GameData.Current.Patterns.Reverse().Concat<TankCustomsData>(GameData.Current.Decals.Reverse())
            .Where(custom => custom.IsSold && profile.IsRankUnlocked(custom) && !PackUse.Has(custom, profile));

    /// <summary>
    /// Requires a known price strictly below the original: 80 instead of 100 counts, 100 instead of
    /// 100 doesn't.
    /// </summary>
    private static bool IsReduced(Store.IBuyable thing) =>
        App.Store.GetPrice(thing) is { HasValue: true } price && price.Value < price.OriginalValue;

    private static string VerbOf(PackCategory category) => category == PackCategory.ChestPack ? Texts.OpenCrates : Texts.ToStore;

    private static IEnumerable<(PackItemData Data, SaleExample Example)> FindReduced(PackCategory category)
    {
        foreach (var pack in StoreWindow.GetPacks(category))
        {
            // A separate variable, since the call below may replace it through ref. The untouched
            // pack still provides the full price.
            Store.IBuyable reduced = pack;
            // False means that no discount applies to this pack, which is then left out.
            if (!Store.DiscountActivityCouponfy(ref reduced))
                continue;
            var (now, before) = (OfferPrice.Of((Item)reduced), OfferPrice.Of(pack));
            // Joins both prices in one value: with 70 now and 100 before, the result keeps 70 and
            // gets 100 as Before. The pack's sprite stands in when its contents have no picture.
            yield return (pack.Data, new(
                pack.Data.ClaimablesFactories.SelectMany(PackContents.Of).FirstOrDefault().Picture ?? pack.Sprite, pack.OriginalTitle,
                now with { Before = before.Price, MoneyBefore = before.Money }));
        }
    }

    /// <summary>Model of the pack with the largest heap of coins; of the first one without heaps.</summary>
    private static SceneObject? MakeLargest(ModelKit kit, IEnumerable<PackItemData> packs) =>
        packs.MaxBy(static pack => pack.Heap) is { } largest ? PackModels.Make(kit, largest) : null;
}

/// <summary>An item that is currently reduced.</summary>
public sealed record SaleExample(Picture? Picture, string Title, OfferPrice Price)
{
    /// <summary>
    /// Combines the current and original amounts from the store with the currency it considers best
    /// for this item; the last two texts of the price stay empty.
    /// </summary>
    public static SaleExample Of(Picture? picture, string title, Store.IBuyable thing)
    {
        var price = App.Store.GetPrice(thing);
        return new(picture, title, new(App.Store.GetBestCurrencyForBuyable(thing), price.Value, price.OriginalValue, "", ""));
    }
}
