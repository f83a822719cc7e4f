/*
 * Handles the player's requests about his tanks, their looks, shells, cards and skills, and the
 * use of inventory items. The setters compare the ids from the client with what the player owns or
 * with the game data, throw a Refusal when they don't match, and otherwise write into player.User
 * or the tank's record. The check comes before the write, so a refused choice leaves the former
 * one in place. ConsumeInventoryItem differs: it answers with a small profile that holds just the
 * fields it has changed.
 */
using System.Text.Json.Nodes;
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server.Routes;

namespace Duskroll.LocalServer.Accounts.Routes;

/// <summary>Tanks, their equipment and upgrades.</summary>
public static class GarageRoutes
{
    [Route(UserHandler.SetActiveTank)]
    public static void SetActiveTank(Player player, UniqueId tankId) => player.User.activeTankId = player.RequireTank(tankId).tankId;

    /// <summary>
    /// Null takes the decal off, which is stored as UniqueId.Empty. Another id has to be among the
    /// player's decals; the exception is thrown before the assignment, so the former decal stays
    /// on.
    /// </summary>
    [Route(UserHandler.SetActiveDecal)]
    public static void SetActiveDecal(Player player, UniqueId? decalId) =>
        player.User.activeDecalId = decalId is not { } id ? UniqueId.Empty
            : player.Decals.Exists(decal => decal.decalId == id) ? id
            : throw new Refusal("He doesn't have this decal");

    [Route(UserHandler.SetActivePattern)]
    public static void SetActivePattern(Player player, UniqueId? patternId) =>
        player.User.activePatternId = patternId is not { } id ? UniqueId.Empty
            : player.Patterns.Exists(pattern => pattern.patternId == id) ? id
            : throw new Refusal("He doesn't have this pattern");

    /// <summary>The client fills an empty slot with its default.</summary>
    [Route(UserHandler.SetEquippedAmmos)]
    public static void SetEquippedAmmos(Player player, List<UniqueId> equippedAmmosIds)
    {
        // The list has to name all slots, with UniqueId.Empty for one left free. A single unknown
        // shell refuses the whole list.
        if (equippedAmmosIds.Count != Profile.LoadoutSlots
            || equippedAmmosIds.Exists(id => id != UniqueId.Empty && !player.Data.Ammo.Contains(id)))
            throw new Refusal("These shells don't fit");
        player.User.equippedAmmos = equippedAmmosIds;
    }

    [Route(MetagameHandler.BuildDeck)]
    public static void BuildDeck(Player player, List<UniqueId?> battleDeck)
    {
        // A profile without a deck gives null here, which differs from any count, so the request
        // is refused then too.
        if (battleDeck.Count != player.User.battleDeck?.Count)
            throw new Refusal("The deck has another size");
        // OfType drops the empty slots, then equal cards are counted together. A card put in twice
        // while he has one gives 2 > 1 and is refused; a card he lacks counts as 0, so even one
        // copy is too many.
        if (battleDeck.OfType<UniqueId>().GroupBy(id => id).Any(card => card.Count() > player.Cards.GetValueOrDefault(card.Key)))
            throw new Refusal("He doesn't have these cards");
        player.User.battleDeck = battleDeck;
    }

    [Route(BattleHandler.UpdateEquippedPowerUps)]
    public static void UpdateEquippedPowerUps(Player player, AccountServer server, UniqueId partyId)
    {
        player.CallLegion();
        server.Parties.ShowDeck(player, partyId);
    }

    [Route(StoreHandler.SelectTechUpgrade)]
    public static void SelectTechUpgrade(Player player, UniqueId upgradeId)
    {
        var (tank, data) = player.FindTank(tank => tank.TechTreeInfo.AllNodes.Contains(upgradeId));
        // The node must carry a skill and must be among the tank's learnt upgrades. A tank whose
        // list is null yields null rather than true, and is refused as well.
        if (data.TechTreeInfo.AllNodes[upgradeId].Skill == null
            || tank.techUpgrades?.Exists(upgrade => upgrade.upgradeId == upgradeId) != true)
            throw new Refusal("He hasn't learnt this skill");
        tank.techSkill = upgradeId;
    }

    [Route(StoreHandler.DeselectTechUpgrade)]
    public static void DeselectTechUpgrade(Player player, UniqueId tankId) => player.RequireTank(tankId).techSkill = null;

    /// <summary>Converts points of one tank into points for any tank, for gold.</summary>
    [Route(StoreHandler.ConvertTechPoints)]
    public static void ConvertTechPoints(Player player, UniqueId tankId, int amount)
    {
        var tank = player.RequireTank(tankId);
        if (amount < 1 || amount > tank.techTreePoints)
            throw new Refusal("The tank doesn't have these points");
        // The price is rounded up, so a fraction costs a whole piece of gold: 5 points at 0.25
        // make 1.25, and he pays 2. Paying comes before the points move, so an exception from
        // PayGold leaves both balances untouched.
        player.PayGold((int)MathF.Ceiling(amount * player.Data.Balance.TechPointConversionCostInGems));
        tank.techTreePoints -= amount;
        player.User.techTreePoints += amount;
    }

    /// <summary>Uses an item of the inventory. The response contains only what is new, because the client applies all of it.</summary>
    [Route(StoreHandler.ConsumeInventoryItem)]
    public static JsonObject ConsumeInventoryItem(Player player, UniqueId itemId)
    {
        var item = player.Inventory.Find(item => item.id == itemId) ?? throw new Refusal("He doesn't have this");
        player.Inventory.Remove(item);
        var used = new UserProfile();
        if (player.Data.UnlimitedEnergyPacks.Get(item.itemId) is { } energy)
        {
            // Time that is still running is extended, while an end in the past counts as now. With
            // two hours left, a pack of three hours ends five hours from now; with an end from
            // yesterday, three hours from now.
            var running = player.User.freeEnergyEndingDate is { } end && end > player.Now ? end : player.Now;
            used.freeEnergyEndingDate = player.User.freeEnergyEndingDate = running + energy.Duration;
        }
        else if (player.Data.Decals.Get(item.itemId) is { } decal)
        {
            // The answer reads the last entry of Decals, so Rent has to leave the rented decal at
            // the end of that list. The patterns below depend on the same order.
            player.Rent(decal);
            (used.decals, used.activeDecalId) = ([player.Decals[^1]], decal.UniqueId);
        }
        else if (player.Data.Patterns.Get(item.itemId) is { } pattern)
        {
            player.Rent(pattern);
            (used.patterns, used.activePatternId) = ([player.Patterns[^1]], pattern.UniqueId);
        }
        return new JsonObject { ["user"] = Json.Write(used) };
    }
}
