/*
 * Translates the ids and numbers of a reward bundle into items with picture, text and the player's
 * amount. Each Get method covers one group, so that callers such as AnnexRewardsController can
 * order the groups or leave some out; Of joins them all. Plain numbers go through Several, while
 * things with an id are looked up in the game data and skipped when their entry is missing. The
 * profile and inventory are only read, and without a profile the items are still made.
 */
using System.Globalization;
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.Ui.Widgets;

/// <summary>An item of a reward bundle. <see cref="Owned"/> is the player's current amount.</summary>
public sealed record BundleItem(Picture Picture, string Amount, string Name, string? Description, string Owned = " ")
    : Reward(Picture, Amount, Name)
{
    /// <summary>
    /// The order of the enum's values matters: FaceOf sorts by it and takes the highest. The sort
    /// is stable, so among equal kinds the item that comes last in display order wins.
    /// </summary>
    public RewardKind Kind { get; init; }

    /// <summary>Scale of the picture.</summary>
    public float Zoom { get; init; } = 1;

    /// <summary>Whether there is a maximum amount.</summary>
    public bool IsLimited { get; init; }

    /// <summary>Whether the player has no room for the whole amount.</summary>
    public bool IsTooMuch { get; init; }

    /// <summary>Duration of the effect; the amount is then the number of uses.</summary>
    public string Duration { get; init; } = "";

    /// <summary>The name, with a note when the player has no room for an item that he hasn't received yet.</summary>
    public string GetName(bool isToCome) => Call(Name, isToCome && IsTooMuch);

    /// <summary>
    /// Works without an item, for callers that know only the name and whether there is room.
    /// </summary>
    public static string Call(string name, bool isTooMuch) => isTooMuch ? Texts.IsFull.GetLocalized(name) : name;

    /// <summary>All items of a bundle in display order. Unknown ones are skipped.</summary>
    public static IEnumerable<BundleItem> Of(Email.Annex bundle) =>
        [.. GetMoney(bundle), .. GetThings(bundle), .. GetPoints(bundle), .. GetTanks(bundle), .. GetScore(bundle), .. GetTokens(bundle)];

    /// <summary>The item that stands for the whole bundle; null for an empty one.</summary>
    public static BundleItem? FaceOf(Email.Annex bundle) => Of(bundle).OrderBy(static item => item.Kind).LastOrDefault();

    /// <summary>
    /// A missing profile makes the owned amounts null, which Several shows as a blank. The points
    /// of a tank are compared with those of the equipped tank, and are blank too when none is
    /// equipped.
    /// </summary>
    internal static IEnumerable<BundleItem> GetMoney(Email.Annex bundle)
    {
        var player = App.UserProfile;
        return Several(
            (bundle.hardCurrency, RewardKind.Gold, "gold", Texts.AboutGoldTitle, Texts.AboutGold, player?.HardCurrency),
            (bundle.softCurrency, RewardKind.Silver, "silver", Texts.AboutSilverTitle, Texts.AboutSilver, player?.SoftCurrency),
            (bundle.energy, RewardKind.Fuel, "fuel", Texts.AboutFuelTitle, Texts.AboutFuel, player?.Energy),
            (bundle.techTreePoints, RewardKind.TechPoints, "global-tech-points", Texts.TechPoints, Texts.AboutGlobalTechPoints,
                player?.TechPoints),
            (bundle.localTechTreePoints, RewardKind.TankTechPoints, "tech-points", Texts.TechPoints, Texts.AboutTechPoints,
                player?.EquippedTank?.TechPoints));
    }

    /// <summary>
    /// Shells and cards carry an amount in their entry. The other things are lists with one id per
    /// unit, so equal ids are counted: 7, 7, 9 gives one item with amount 2 and one with 1.
    /// </summary>
    internal static IEnumerable<BundleItem> GetThings(Email.Annex bundle)
    {
        var data = App.UserProfileData;
        foreach (var entry in bundle.ammos)
        {
            // The pattern skips an id without data as well as data without a picture. The item
            // made by CreateItem serves only as the key for asking the inventory about amount and
            // room.
            if (data.Ammo.Get(entry.id) is { Thumbnail: { } picture } shells)
                yield return new(picture, Plain(entry.amount), shells.Title, shells.Description, Plain(Count(shells.CreateItem())))
                {
                    Kind = RewardKind.Shells, IsLimited = true, IsTooMuch = Exceeds(shells.CreateItem(), entry.amount),
                };
        }
        foreach (var (id, entry) in bundle.powerUpCards)
        {
            if (data.PowerUpCards.Get(id) is { Thumbnail: { } picture } card)
                yield return new(picture, Plain(entry.amount), card.Title, card.Description, Plain(Count(card.CreateItem())))
                {
                    Kind = RewardKind.Card, Zoom = CommonRewardItem.POWERUP_ZOOMUP,
                };
        }
        foreach (var (id, count) in bundle.patterns.CountBy(id => id))
        {
            // Patterns, decals and free fuel are kept as single entries in the consumable
            // inventory, so the owned number comes from CountConsumables instead of Count.
            if (data.TankPatterns.Get(id) is { Thumbnail: { } picture } pattern)
                yield return new(picture, Plain(count), pattern.Title, Texts.AboutPattern.GetLocalized(), Plain(CountConsumables(id)))
                {
                    Kind = RewardKind.Pattern,
                };
        }
        foreach (var (id, count) in bundle.decals.CountBy(id => id))
        {
            if (data.TankDecals.Get(id) is { Thumbnail: { } picture } decal)
                yield return new(picture, Plain(count), decal.Title, Texts.AboutDecal.GetLocalized(), Plain(CountConsumables(id)))
                {
                    Kind = RewardKind.Decal, Zoom = CommonRewardItem.DECAL_ZOOMUP,
                };
        }
        foreach (var (id, count) in bundle.unlimitedEnergies.CountBy(id => id))
        {
            // Has a fixed picture, so only the pack itself can be missing. With Duration set, the
            // count is read as uses: two equal packs are one item with amount 2 and the duration
            // of a single pack.
            if (App.UnlimitedEnergyPacks.Get(id) is { } pack)
            {
                yield return new(
                    new("fuel/free"), Plain(count), Texts.FreeFuel.GetLocalized(), Texts.AboutFreeFuel.GetLocalized(),
                    Plain(CountConsumables(id)))
                {
                    Kind = RewardKind.FreeFuel, Duration = Utils.FormatTimeSpanShortestTimeLeft(pack.Duration),
                };
            }
        }
        foreach (var (id, count) in bundle.chests.CountBy(id => id))
        {
            // Without an owned number, the default blank is shown.
            if (App.Chests.Get(id) is { Thumbnail: { } picture } crate)
                yield return new(picture, Plain(count), crate.Title, null) { Kind = RewardKind.Crate };
        }
    }

    internal static IEnumerable<BundleItem> GetPoints(Email.Annex bundle)
    {
        var player = App.UserProfile;
        return Several(
            (bundle.vipDays, RewardKind.VipDays, "vip", Texts.DaysOfVip, Texts.AboutDaysOfVip, null),
            (bundle.vipPoints, RewardKind.VipPoints, "vip", Texts.VipPoints, Texts.AboutVipPoints, player?.VipPoints),
            (bundle.militaryToken, RewardKind.MilitaryToken, "military-token", Texts.MilitaryTokens, Texts.AboutMilitaryTokens,
                player?.MilitaryToken),
            (bundle.luckyTicket, RewardKind.LuckyTicket, "ticket", Texts.LuckyTickets, Texts.AboutLuckyTickets, player?.luckyTicket));
    }

    /// <summary>
    /// A group of its own, because the lucky draw shows it only when it doesn't show tokens.
    /// </summary>
    internal static IEnumerable<BundleItem> GetScore(Email.Annex bundle) =>
        Several((bundle.score, RewardKind.Score, "scores", Texts.Score, Texts.AboutScore, App.UserProfile?.Stats.Score));

    internal static IEnumerable<BundleItem> GetTanks(Email.Annex bundle)
    {
        foreach (var id in bundle.duroz)
        {
            // The amount is the title instead of a number. AnnexRewardsController.SetUpItem
            // recognises a tank by this equality and leaves out the "x", so both must stay the
            // same text.
            if (App.UserProfileData.Duroz.Get(id) is { Thumbnail: { } picture } tank)
                yield return new(picture, tank.Title, tank.Title, null) { Kind = RewardKind.Tank, Zoom = CommonRewardItem.TANK_ZOOMUP };
        }
    }

    internal static IEnumerable<BundleItem> GetTokens(Email.Annex bundle)
    {
        foreach (var entry in bundle.tokens)
        {
            // Whether there is room is checked against the inventory as with shells, but IsLimited
            // stays false and the owned amount blank.
            if (App.UserProfileData.TankTokenDatas.Get(entry.id) is { Thumbnail: { } picture } token)
                yield return new(picture, Plain(entry.amount), token.Title, null)
                {
                    Kind = RewardKind.Token, IsTooMuch = Exceeds(token.CreateItem(), entry.amount),
                };
        }
    }

    /// <summary>Counts the inventory entries of a consumable, not their amounts.</summary>
    internal static int CountConsumables(UniqueId id) => App.UserProfile?.ConsumableInventory.Count(item => item.itemId == id) ?? 0;

    /// <summary>
    /// Makes an item for each amount above 0, in the order given, so a bundle's unused numbers
    /// leave no empty cells. Silver gets the group separators of the current culture, such as
    /// 12,500, and the others plain digits. The query runs when the result is enumerated, not when
    /// this is called.
    /// </summary>
    private static IEnumerable<BundleItem> Several(
        params IEnumerable<(int Amount, RewardKind Kind, string Icon, LocalizationKey Name, LocalizationKey About, int? Owned)> kinds) =>
        from kind in kinds
        where kind.Amount > 0
        let amount = kind.Kind == RewardKind.Silver ? kind.Amount.ToString("N0") : Plain(kind.Amount)
        select new BundleItem(
            Icons.Get(kind.Icon), amount,
            kind.Name.GetLocalized($"{kind.Amount}"),
            kind.About.GetLocalized(),
            kind.Owned is { } owned ? Plain(owned) : " ")
        {
            Kind = kind.Kind,
        };

    /// <summary>
    /// Without a profile the player counts as owning 0.
    /// </summary>
    private static int Count(Inventory.IItem item) => App.UserProfile?.Inventory.GetAmount(item) ?? 0;

    /// <summary>
    /// Without a profile the comparison with true fails, so no item is marked as too much.
    /// </summary>
    private static bool Exceeds(Inventory.IItem item, int amount) => App.UserProfile?.HasNoRoomFor(item, amount) == true;

    /// <summary>
    /// Digits without separators, the same in every culture.
    /// </summary>
    private static string Plain(int number) => number.ToString(CultureInfo.InvariantCulture);
}
