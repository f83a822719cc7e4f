/*
 * Reports shop offers and the player's answers to advised purchases, together with the player's
 * standing at that moment. Both kinds need a loaded profile and send nothing without one. Accepted
 * and refused advice share SendAdvisingEvent, which first reduces the suggestion to kind, item,
 * level and store info, then derives currency and price from that info.
 */
using System.Globalization;
using Duskroll.Data;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Shop;

namespace Duskroll.Tracking;

// Events about the game's suggestions and the player's reactions.
public static partial class Analytics
{
    /// <summary>Action is one of Print, AutoShow, Accepted and Declined.</summary>
    public static void OfferEvent(string action, string source, string type, bool forced, int popupGroup)
    {
        if (App.UserProfile is not { } profile)
            return;
        // The action becomes part of the event's name, so Accepted is reported as OfferAccepted.
        Report(
            $"Offer{action}",
            ("LastMap", profile.LastPlay?.ModeData?.Name ?? "NONE"),
            ("RankingPoints", profile.Stats.Score),
            ("NumTotalMatches", profile.Stats.Battles),
            ("ForcedPrint", forced),
            ("OfferSource", source),
            ("OfferType", type),
            ("PlayerLeague", profile.League.UniqueId),
            ("PopupGroup", popupGroup));
    }

    public static void AcceptedTankAdvise(object suggestion, AdviseType type) => SendAdvisingEvent(true, suggestion, type);

    public static void RefusedTankAdvise(object suggestion, AdviseType type) => SendAdvisingEvent(false, suggestion, type);

    /// <summary>
    /// A part upgrade takes its kind from the advice type and puts the equipped tank before the
    /// part in its item id. The other suggestions have a fixed kind and the level "unknown", and
    /// ignore the type.
    /// </summary>
    private static void SendAdvisingEvent(bool accepted, object suggestion, AdviseType type)
    {
        if (!App.IsValid || App.UserProfile is not { } profile)
            return;
        (string Kind, string Item, string Level, Store.BuyableInfo? Info) advised = suggestion switch
        {
            TankData.Item.BuyablePartUpgrade upgrade => (type.ToString(), $"{profile.EquippedTank?.Name}_{upgrade.PartName}", LevelOf(
                upgrade)!, upgrade.BaseStoreInfo),
            TankData tank => ("Tank", tank.Name, "unknown", tank.BaseStoreInfo),
            TankDecalData decal => ("Decal", decal.Name, "unknown", decal.BaseStoreInfo),
            TankPatternData pattern => ("Pattern", pattern.Name, "unknown", pattern.BaseStoreInfo),
            _ => ("unknown", "unknown", "unknown", null),
        };
        // The first match wins: an item that costs 500 soft or 20 hard is reported as Soft with
        // 500. For a store product the price is its expected tier. Missing info, or info without a
        // price, gives "unknown" and -1.
        var (currency, price) = advised.Info switch
        {
            { SoftCurrency: { HasValue: true } soft } => ("Soft", soft.Value),
            { HardCurrency: { HasValue: true } hard } => ("Hard", hard.Value),
            { IapId: { } product } => ("Iap", product.ExpectedPriceTier),
            _ => ("unknown", -1),
        };
        // Both answers use the same event name and differ only in Accepted. The price is written
        // with the invariant culture, so its text doesn't depend on the device's language.
        Report(
            "AdviseEvent",
            ("Accepted", accepted),
            ("Kind", advised.Kind),
            ("ItemId", advised.Item),
            ("Currency", currency),
            ("Price", price.ToString(CultureInfo.InvariantCulture)),
            ("UpgradeLevel", advised.Level),
            ("PlayerHard", profile.HardCurrency),
            ("PlayerSoft", profile.SoftCurrency),
            ("NumTotalMatches", profile.Stats.Battles));
    }
}
