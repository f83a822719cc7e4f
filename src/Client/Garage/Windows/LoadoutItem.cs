/*
 * Turns the player's stock and the game data into uniform entries that InventoryWindow puts on
 * tiles and in its slots' details. The window calls the Of methods again at each refresh and finds
 * the selected entry by comparing Data by reference, so Data has to be the same object from one
 * call to the next. OfAmmo appends the entries of OfTokens, and OfCustoms puts unused rewards from
 * OfConsumables before owned patterns or decals. An entry with a Way leads to another window when
 * its button is pressed; without one, the type of Data decides what happens.
 */
using Duskroll.Crates;
using Duskroll.Crates.Draw.Windows;
using Duskroll.Crates.Shops;
using Duskroll.Crates.Shops.Windows;
using Duskroll.Data;
using Duskroll.Data.Modifiers;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Ui;

namespace Duskroll.Garage.Windows;

/// <summary>Display data of an item for the next battle, for tiles and details.</summary>
public sealed record LoadoutItem(object Data, string Title, Picture? Picture, int Count)
{
    /// <summary>Expiry dates further away than this aren't shown.</summary>
    private static readonly TimeSpan _forever = TimeSpan.FromDays(300);

    /// <summary>Heading above the first item of a group.</summary>
    public string Group { get; init; } = "";

    /// <summary>
    /// Line that a wide tile puts above the description: tier and rarity of a card, or the time
    /// left to use a reward. Empty leaves the line out.
    /// </summary>
    public string Kind { get; init; } = "";

    public string Description { get; init; } = "";

    public bool IsEquipped { get; init; }

    /// <summary>Current discount as a share of the price.</summary>
    public float Saving { get; init; }

    /// <summary>
    /// Set for cards above the player's highest tank tier. It rules out CanGoAlong, so the tile
    /// can't be dragged.
    /// </summary>
    public bool IsLocked { get; init; }

    /// <summary>Whether it can be equipped and at least one is unused.</summary>
    public bool CanGoAlong => Data is PowerUpCardData or AmmoData && Count > 0 && !IsLocked;

    /// <summary>For items that are used elsewhere: the caption and action of the button that leads there.</summary>
    public (string Verb, Action Go)? Way { get; init; }

    /// <summary>Duration of its effect.</summary>
    public string Lasts { get; init; } = "";

    /// <summary>Expiry date.</summary>
    public DateTime? Until { get; init; }

    /// <summary>The pattern or decal that it contains.</summary>
    public TankCustomsData? Custom { get; init; }

    /// <summary>
    /// Runs lazily, so the profile is read while the result is enumerated; InventoryWindow copies
    /// it into a list at once.
    /// </summary>
    public static IEnumerable<LoadoutItem> OfCards(LocalProfile profile)
    {
        // Tier of the last heading. It starts at 0, so that a first card of tier 1 gets one.
        var tier = 0;
        // Withdrawn cards are only listed while they are equipped.
        var cards = GameData.Current.Cards.Where(card => !card.Disabled || profile.BattleDeck?.Contains(card) == true);
        // Cards of a tier must be neighbours, as a heading is made whenever the tier changes.
        // Locked tiers come last.
        foreach (var card in cards.OrderBy(card => card.Tier > profile.MaxTankTier).ThenBy(card => card.Tier)
            .ThenBy(card => card.CardRarity))
        {
            // The count is kept from going below 0, because CanGoAlong, the choice of the next
            // item and the tile's colour all depend on it.
            yield return new(card, card.Title, card.Thumbnail, Math.Max(0, profile.CountFree(card)))
            {
                // The assignment inside the text remembers the tier just announced. Tiers 1, 1, 2
                // thus give a heading, an empty text and another heading.
                Group = card.Tier == tier ? "" : Texts.Tier.GetLocalized($"{tier = card.Tier}"),
                Kind = $"{Texts.Tier.GetLocalized($"{card.Tier}")} · {Name(card.CardRarity)}",
                Description = card.Description,
                IsEquipped = profile.BattleDeck?.Contains(card) == true,
                IsLocked = card.Tier > profile.MaxTankTier,
                Lasts = card.GetTime(ScaleBias.One) is > 0 and var time ? $"{time:0.#} {Battle.Texts.SecondsShort}" : "",
            };
        }
    }

    /// <summary>Ammunition, followed by other countable items.</summary>
    public static IEnumerable<LoadoutItem> OfAmmo(LocalProfile profile)
    {
        // Looked up once, since the same discount applies to the whole category.
        var saving = App.ActivityData.SavingOn(PackItemData.PackCategory.Ammo);
        // Standard ammunition is left out. Other kinds are listed even with a count of 0, so that
        // the player can select them and buy more.
        foreach (var ammo in GameData.Current.Ammo.Where(ammo => !ammo.Standard))
        {
            yield return new(ammo, ammo.Title, ammo.Thumbnail, profile.CountHeld(ammo))
            {
                Description = ammo.Description,
                IsEquipped = profile.EquippedAmmoDatas?.Exists(item => item?.Data == ammo) == true,
                Saving = saving,
            };
        }
        // Only the first token carries the heading; it is emptied after that one. OfTokens yields
        // at least two entries, so the heading always appears.
        var group = Texts.TokenGroup.GetLocalized();
        foreach (var item in OfTokens(profile))
        {
            // Entries are immutable records, so the heading goes into a copy.
            yield return item with { Group = group };
            group = "";
        }
    }

    /// <summary>Items that are spent elsewhere. They are listed even without any, to explain their purpose.</summary>
    private static IEnumerable<LoadoutItem> OfTokens(LocalProfile profile)
    {
        // There is no data object for this balance, so the property's name serves as Data. A
        // constant string is the same instance each time, which lets the selection survive a
        // refresh.
        yield return new(nameof(profile.MilitaryToken), Texts.Tokens, Icons.Get("military-token"), profile.MilitaryToken)
        {
            Description = Texts.TokensNote, Way = (
                Texts.ToTheTanks,
                static () => App.ScreenManager!.OpenTanks(
                    GameData.Current.Tanks.FirstOrDefault(static tank => tank.RequiresMilitaryToken))),
        };
        // Keyed by a constant name as well. Its Way is tried before anything else when the button
        // is pressed, so nothing is ever equipped from this entry.
        yield return new(nameof(profile.luckyTicket), Texts.Tickets, Icons.Get("ticket"), profile.luckyTicket)
        {
            Description = Texts.TicketsNote, Way = (Texts.ToTheDraw, LuckyDrawPopUp.Open),
        };
        // Season coins are worthless while their shop is closed.
        if (App.IntegralShopManager is { IsUnlcokActive: true } shop && IntegralShopManager.Coin is { } coin)
            yield return Of(coin) with { Way = (Texts.ToTheShop, IntegralShopWindow.Open), Until = shop.EndTime };
        // Season coins are skipped here: they are listed above while their shop is open, and not
        // at all otherwise. These tokens get no Way, so their button falls through to the general
        // store.
        foreach (var token in profile.Inventory.OfType<TokenData.Item>().Where(static token => token is not IntegralTokenData.Item))
            yield return Of(token.Data);

        // Adds up all inventory entries of this token: amounts of 3 and 4 show as 7. Without any
        // entry the sum is 0, which is how the season coin can be listed before the player owns
        // one.
        LoadoutItem Of(TokenData token) => new(
            token, token.Title, token.Thumbnail, profile.Inventory.OfType<TokenData.Item>().Where(item => item.Data == token)
                .Sum(profile.Inventory.GetAmount))
        {
            Description = token.Description,
        };
    }

    /// <summary>Free fuel to use; without any, an entry that explains how to get it.</summary>
    public static IEnumerable<LoadoutItem> OfFuel(LocalProfile profile) => OfConsumables(profile, isFuel: true).DefaultIfEmpty(
        new(nameof(profile.FreeEnergyEndingDate), Ui.Texts.FreeFuel, Icons.Get("fuel"), 0)
        {
            Description = $"{Texts.FreeFuel}\n{Texts.NothingWaits}",
            Way = (Texts.ToTheStore, static () => StoreWindow.Open(PackItemData.PackCategory.ChestPack)),
        });

    /// <summary>Rewards that can be used.</summary>
    public static IEnumerable<LoadoutItem> OfConsumables(LocalProfile profile, bool isFuel)
    {
        // Each reward becomes an entry of its own with a count of 1, because the reward itself is
        // Data and is what gets used.
        foreach (var item in profile.ConsumableInventory)
        {
            // Keeps either fuel or everything else, depending on the caller. A reward that expires
            // at this very moment already counts as expired.
            if (isFuel != (item.type == UserProfile.InventoryItem.ConsumableType.UnlimitedEnergy) || item.expiresAt <= App.ServerTime)
                continue;
            // With 20 days left the remaining time is shown; with 400 days, beyond the limit of
            // 300, the text stays empty.
            var waits = item.expiresAt - App.ServerTime is var left && left < _forever
                ? Texts.UseWithin.GetLocalized(Utils.FormatTimeSpanInText(left))
                : "";
            // The id is looked up among energy packs, then patterns, then decals, and the first
            // match decides the entry. An id found in none of them yields nothing.
            if (GameData.Current.UnlimitedEnergyPacks.Get(item.itemId) is { } energy)
                yield return new(item, Utils.FormatTimeSpanInText(energy.Duration), Icons.Get("fuel"), 1)
                {
                    Description = Texts.FreeFuel, Kind = waits, Lasts = Utils.FormatTimeSpanInText(energy.Duration),
                };
            else if (((TankCustomsData?)GameData.Current.Patterns.Get(item.itemId)
                ?? GameData.Current.Decals.Get(item.itemId)) is { } custom)
                yield return new(item, custom.Title, custom.Thumbnail, 1)
                {
                    Custom = custom, Description = Utils.CustomsEffectText(custom, upperCase: true), Kind = waits,
                    Lasts = Utils.FormatTimeSpanInText(profile.GetExpirableDuration(custom.CreateItem())),
                };
        }
    }

    /// <summary>Patterns or decals: unused rewards first, then owned ones.</summary>
    public static IEnumerable<LoadoutItem> OfCustoms(LocalProfile profile, UserProfile.InventoryItem.ConsumableType type) =>
    [
        .. OfConsumables(profile, isFuel: false)
            .Where(item => item.Data is UserProfile.InventoryItem consumable && consumable.type == type),
        .. profile.Inventory.OfType<TankCustomsData.Item>()
            .Where(custom => custom is TankDecalData.Item == (type == UserProfile.InventoryItem.ConsumableType.Decal))
            .Select(custom => new LoadoutItem(custom, custom.Title, custom.Data.Thumbnail, 1)
            {
                Custom = custom.Data, Description = Utils.CustomsEffectText(custom.Data, upperCase: true),
                Until = custom.ExpireTime - App.ServerTime < _forever ? custom.ExpireTime : null,
                IsEquipped = custom == profile.EquippedPattern || custom == profile.EquippedDecal,
            }),
    ];

    /// <summary>
    /// Any rarity besides the two named ones is shown as legendary, so a new rarity needs its own
    /// case here.
    /// </summary>
    private static string Name(PowerUpCardData.Rarity rarity) => rarity switch
    {
        PowerUpCardData.Rarity.Common => Texts.Common,
        PowerUpCardData.Rarity.Rare => Texts.Rare,
        _ => Texts.Legendary,
    };
}
