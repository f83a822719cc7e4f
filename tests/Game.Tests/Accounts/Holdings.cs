/*
 * Turns the server's account and the client's profile into sorted text, so that a plain string
 * comparison shows where they differ. Each overload of Of collects pairs of a label and an amount,
 * and Write makes the lines. The labels of both overloads must match exactly: a thing added to one
 * needs the same label in the other.
 */
using System.Globalization;
using Duskroll.Data;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.Tests.Accounts;

/// <summary>A player's belongings as text, one line each, to compare the client's profile with the account.</summary>
internal static class Holdings
{
    /// <summary>
    /// Collections may be null and then give no lines, but the list of tanks must exist. Amounts of
    /// 0 are left out, and OfType skips empty places in the deck.
    /// </summary>
    public static string Of(UserProfile kept) => Write(
    [
        ("silver", kept.softCurrency), ("gold", kept.hardCurrency), ("fuel", kept.energy), ("tech points", kept.techTreePoints),
        ("military tokens", kept.militaryToken),
        ("lucky tickets", kept.luckyTicket), ("VIP points", kept.vipPoints), ("score", kept.totalScore), ("battles", kept.totalBattles),
        .. new[] { kept.cardCollection, kept.ammoCollection, kept.tokenCollection }.SelectMany(static kind => kind ?? [])
            .Where(static held => held.Value > 0).Select(static held => ($"{held.Key}", held.Value)),
        .. (kept.inventoryItems ?? []).GroupBy(static item => item.itemId).Select(static kind => ($"kept {kind.Key}", kind.Count())),
        .. (kept.medals ?? []).Select(static medal => ($"medal {medal}", 1)),
        .. (kept.battleDeck ?? []).OfType<UniqueId>().Select(static card => ($"chosen {card}", 1)),
        .. kept.duroz!.SelectMany(static tank => Levels($"{tank.tankId}", tank.partsLevels!.ToInfo())),
    ]);

    /// <summary>
    /// The client keeps cards, ammunition and tokens in one inventory, so they are picked by type
    /// and labelled with the bare id, like the three collections above.
    /// </summary>
    public static string Of(LocalProfile shown) => Write(
    [
        ("silver", shown.SoftCurrency), ("gold", shown.HardCurrency), ("fuel", shown.Energy), ("tech points", shown.TechPoints),
        ("military tokens", shown.MilitaryToken),
        ("lucky tickets", shown.luckyTicket), ("VIP points", shown.VipPoints), ("score", shown.Stats.Score),
        ("battles", shown.Stats.Battles),
        .. shown.Inventory.Where(static item => item is PowerUpCardData.Item or AmmoData.Item or TokenData.Item)
            .Select(item => ($"{((IUniquelyIdentified)item).UniqueId}", shown.Inventory.GetAmount(item))),
        .. shown.ConsumableInventory.GroupBy(static item => item.itemId).Select(static kind => ($"kept {kind.Key}", kind.Count())),
        .. (shown.Medals ?? []).Select(static medal => ($"medal {medal.UniqueId}", 1)),
        .. (shown.BattleDeck ?? []).OfType<PowerUpCardData>().Select(static card => ($"chosen {card.UniqueId}", 1)),
        .. shown.Inventory.OfType<TankData.Item>()
            .SelectMany(static tank => tank.PartsUpgrades.Select(part => ($"{tank.UniqueId} {part.Name}", part.Level))),
    ]);

    /// <summary>
    /// Gives one line for each part name, also for parts at level 0. The names must print like
    /// those of the client's upgrades.
    /// </summary>
    private static IEnumerable<(string, int)> Levels(string tank, TankData.PartCollection.UpgradeLevels.Info levels) =>
        Enum.GetValues<TankData.PartName>().Select(part => ($"{tank} {part}", levels[part]));

    /// <summary>Duplicate entries stay separate lines, so that they show up as a difference.</summary>
    private static string Write(IEnumerable<(string Thing, int Amount)> things) =>
        string.Join('\n', things.Select(static thing => string.Create(CultureInfo.InvariantCulture, $"{thing.Thing}: {thing.Amount}"))
            .Order(StringComparer.Ordinal));
}
