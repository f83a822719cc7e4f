/*
 * Reports what players do with tanks, skills, patterns, decals and inventory items, and supplies a
 * random id for the installation. Changes of equipment are sent as before and after values, so the
 * caller must hold on to the old state until the new one is known. Custom and Worn are small
 * snapshots for that purpose, and Describe flattens a Custom into three event values. Consumed
 * items go to both Report and Track with one shared list of values, and the clicks on inventory
 * items meet in ReportClick.
 */
using Duskroll.Data;
using Duskroll.Engine.Storage;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop;

namespace Duskroll.Tracking;

// Events about tanks, their equipment and research.
public static partial class Analytics
{
    /// <summary>
    /// Preferences key of the installation's id. With another key, existing installations would get
    /// a new id at the next read.
    /// </summary>
    private const string FirstInstallKey = "Kelvo.Analytics.DebugFIU";

    /// <summary>A random id of this installation, unrelated to the player.</summary>
    public static string FirstInstallId
    {
        // The id is made at the first read and stored, so later reads return the same text for as
        // long as the preference exists.
        get
        {
            var preferences = Host.Current.Get<Preferences>();
            if (!preferences.Has(FirstInstallKey))
                preferences.Set(FirstInstallKey, Guid.NewGuid().ToString());
            return preferences.GetText(FirstInstallKey);
        }
    }

    /// <summary>
    /// Equipped is found by comparing with the profile's current tank; without a profile it is
    /// false.
    /// </summary>
    public static void ShowTechTree(TankData.Item tank) =>
        Report(nameof(ShowTechTree), ("Tank", tank.Name), ("Equipped", tank == App.UserProfile?.EquippedTank));

    /// <summary>
    /// Reports the conversion and books its price as a negative change. The balance read from the
    /// profile has to be the one after payment: price 30 with 70 left means 100 before.
    /// </summary>
    public static void ConvertedTechPoints(TankData.Item tank, int amount, int price)
    {
        Report(nameof(ConvertedTechPoints), ("Tank", tank.Name), ("Amount", amount), ("Price", price));
        CurrencyVariation(Store.Currency.Hard, nameof(ConvertedTechPoints), -price, App.UserProfile?.HardCurrency ?? 0);
    }

    public static void EquippedTechSkill(TankData.Item tank, SkillData? skill) =>
        Report(nameof(EquippedTechSkill), ("Tank", tank.Name), ("Skill", skill?.Name ?? "none"));

    public static void UnequippedTechSkill(TankData.Item tank, SkillData? currentSkill) =>
        Report(nameof(UnequippedTechSkill), ("Tank", tank.Name), ("Skill", currentSkill?.Name ?? "none"));

    /// <summary>
    /// A missing tank is sent as the default UniqueId, so both keys are present even if nothing was
    /// equipped before or after.
    /// </summary>
    public static void EquippedTank(TankData.Item? before, TankData.Item? after) =>
        Track("equipped_tank", ("EquippedTankIdBefore", before?.UniqueId ?? default), ("EquippedTankIdAfter", after?.UniqueId ?? default));

    /// <summary>
    /// Sends six values, three for each side. A null pattern still gets its three keys, filled from
    /// a default Custom.
    /// </summary>
    public static void EquippedPattern(TankPatternData.Item? before, TankPatternData.Item? after) =>
        Track(
            "equipped_pattern",
            [.. Describe("EquippedPattern", "Before", Custom.Of(before)), .. Describe("EquippedPattern", "After", Custom.Of(after))]);

    public static void EquippedDecal(TankDecalData.Item? before, TankDecalData.Item? after) =>
        Track(
            "equipped_decal",
            [.. Describe("EquippedDecal", "Before", Custom.Of(before)), .. Describe("EquippedDecal", "After", Custom.Of(after))]);

    /// <summary>Reports a used consumable with its effects.</summary>
    public static void InventoryItemConsumed(UserProfile.InventoryItem item, Worn before, Worn after)
    {
        (string, object?)[] values =
        [
            ("PlayerId", PlayerId),
            ("InventoryId", item.id),
            ("InventoryItem", item.itemId),
            ("InventoryItemType", item.TypeName),
            ("ProfileFreeEnergyEndingDateBefore", before.FreeEnergyEnd),
            ("ProfileFreeEnergyEndingDateAfter", after.FreeEnergyEnd),
            .. Describe("ProfileActivePattern", "Before", before.Pattern),
            .. Describe("ProfileActivePattern", "After", after.Pattern),
            .. Describe("ProfileActiveDecal", "Before", before.Decal),
            .. Describe("ProfileActiveDecal", "After", after.Decal),
        ];
        // Both destinations receive the same array, so a value added to it reaches both.
        Report(nameof(InventoryItemConsumed), values);
        Track("inventory_item_consumed", values);
    }

    /// <summary>
    /// Unlike the before and after events, an absent card leaves its keys out. Filling an empty
    /// slot sends four values, replacing a card six.
    /// </summary>
    public static void InventoryPowerUpEquipped(PowerUpCardData? powerupNew, PowerUpCardData? powerupOld, int slot)
    {
        List<(string, object?)> values = [("PlayerId", PlayerId), ("SlotIndex", slot)];
        if (powerupNew != null)
            values.AddRange([("NewCardId", powerupNew.UniqueId), ("NewCardName", powerupNew.Name)]);
        if (powerupOld != null)
            values.AddRange([("OldCardId", powerupOld.UniqueId), ("OldCardName", powerupOld.Name)]);
        Report(nameof(InventoryPowerUpEquipped), [.. values]);
    }

    public static void InventoryOpened() => Report(nameof(InventoryOpened), ("PlayerId", PlayerId));

    public static void InventoryItemClicked(PowerUpCardData item) => ReportClick(item.UniqueId, "PowerUp");

    public static void InventoryItemClicked(UserProfile.InventoryItem item) => ReportClick(item.itemId, item.TypeName);

    [Unused]
    public static void InventoryItemClicked(AmmoData item) => ReportClick(item.UniqueId, item.Name);

    /// <summary>
    /// The event name is a literal shared by the InventoryItemClicked overloads, so it does not
    /// follow a rename of those methods.
    /// </summary>
    private static void ReportClick(UniqueId id, string type) =>
        Report("InventoryItemClicked", ("PlayerId", PlayerId), ("ItemId", id), ("ItemType", type));

    /// <summary>
    /// The position of the before or after word differs by key: "EquippedDecal" and "Before" give
    /// EquippedDecalIdBefore, EquippedDecalBeforeExpireTime and EquippedDecalBeforeExpireTimeNoVip.
    /// </summary>
    private static (string Key, object? Value)[] Describe(string what, string when, Custom custom) =>
        [
            ($"{what}Id{when}", custom.Id),
            ($"{what}{when}ExpireTime", custom.Expires),
            ($"{what}{when}ExpireTimeNoVip", custom.ExpiresNoVip),
        ];

    /// <summary>State of a pattern or decal. Both end dates matter, since rentals can be extended.</summary>
    public readonly record struct Custom(UniqueId Id, DateTime Expires, DateTime ExpiresNoVip)
    {
        /// <summary>
        /// No item gives the default value, whose dates are DateTime.MinValue, so an empty slot
        /// shows up as year 1 and not as null.
        /// </summary>
        public static Custom Of(TankCustomsData.Item? item) =>
            item == null ? default : new(item.UniqueId, item.ExpireTime, item.ExpireTimeNoVip);
    }

    /// <summary>State of the player's pattern, decal and free fuel.</summary>
    public readonly record struct Worn(DateTime FreeEnergyEnd, Custom Pattern, Custom Decal)
    {
        /// <summary>
        /// Reads the profile at the moment of the call. InventoryItemConsumed needs one snapshot
        /// taken before the item is used and another after it.
        /// </summary>
        public static Worn By(LocalProfile profile) =>
            new(profile.FreeEnergyEndingDate, Custom.Of(profile.EquippedPattern), Custom.Of(profile.EquippedDecal));
    }
}
