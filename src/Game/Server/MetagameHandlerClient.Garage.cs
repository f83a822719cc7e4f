using Duskroll.Data;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server.Routes;
using Duskroll.Tracking;

namespace Duskroll.Server;

/// <summary>Equipment and upgrades of the player's tanks.</summary>
public sealed partial class MetagameHandlerClient
{
    public void EquipTank(UniqueId tankId) => Tell(UserHandler.SetActiveTank, Hold.ProfileElseResync, ("tankId", tankId));

    /// <summary>Equips a decal; an empty id removes it.</summary>
    public void EquipDecal(UniqueId decalId) => Tell(UserHandler.SetActiveDecal, Hold.ProfileElseResync, ("decalId", OrNull(decalId)));

    public void EquipPattern(UniqueId patternId) =>
        Tell(UserHandler.SetActivePattern, Hold.ProfileElseResync, ("patternId", OrNull(patternId)));

    /// <summary>Expects one id for each of the three slots.</summary>
    public void UpdateEquippedAmmos(IReadOnlyList<UniqueId> ammos) =>
        Tell(UserHandler.SetEquippedAmmos, Hold.Nothing, ("equippedAmmosIds", ammos));

    /// <summary>Sends the player's equipped cards to his party.</summary>
    public NetworkCoroutineTask<bool> UpdateEquippedPowerUps(UniqueId partyId) =>
        Tell(BattleHandler.UpdateEquippedPowerUps, Hold.Nothing, ("partyId", partyId));

    /// <summary>Saves the deck; an empty slot is null.</summary>
    public NetworkCoroutineTask<bool> BuildDeck(IEnumerable<PowerUpCardData?> deck) =>
        Tell(MetagameHandler.BuildDeck, Hold.ProfileElseResync, ("battleDeck", deck.Select(card => card?.UniqueId.ToString()).ToList()));

    public void SelectTechUpgrade(UniqueId upgradeId) =>
        Tell(StoreHandler.SelectTechUpgrade, Hold.ProfileElseResync, ("upgradeId", upgradeId));

    public void DeselectTechUpgrade(UniqueId tankId) => Tell(StoreHandler.DeselectTechUpgrade, Hold.ProfileElseResync, ("tankId", tankId));

    public void ConvertTechPoints(UniqueId tankId, int amount) =>
        Tell(StoreHandler.ConvertTechPoints, Hold.ProfileElseResync, ("tankId", tankId), ("amount", amount));

    /// <summary>Uses an item of the inventory: starts free fuel, or puts a pattern or decal onto the tank.</summary>
    public NetworkCoroutineTask<bool> ConsumeInventoryItem(UniqueId inventoryItemId) =>
        Ask(StoreHandler.ConsumeInventoryItem, Hold.Change, () => CreateUserIdMessage(("itemId", inventoryItemId)), reply =>
        {
            var user = ReadCustoms(UserOf(reply));
            var profile = App.UserProfile!;
            var before = Analytics.Worn.By(profile);
            if (user.freeEnergyEndingDate is { } end)
                profile.FreeEnergyEndingDate = end;
            foreach (var decal in user.decals ?? [])
            {
                if (Rent(profile, decal, App.UserProfileData.TankDecals.Get(decal.decalId)) is { } item
                    && decal.decalId == user.activeDecalId)
                    profile.EquippedDecal = (TankDecalData.Item)item;
            }
            foreach (var pattern in user.patterns ?? [])
            {
                if (Rent(profile, pattern, App.UserProfileData.TankPatterns.Get(pattern.patternId)) is { } item
                    && pattern.patternId == user.activePatternId)
                    profile.EquippedPattern = (TankPatternData.Item)item;
            }
            if (profile.ConsumableInventory.FirstOrDefault(held => held.id == inventoryItemId) is { } used)
                Analytics.InventoryItemConsumed(used, before, Analytics.Worn.By(profile));
            return true;
        });

    /// <summary>Updates the expiry of a rented decal or pattern. Adds it to the inventory when the player doesn't have it yet.</summary>
    private static TankCustomsData.Item? Rent(LocalProfile profile, UserProfile.RentedCustom rented, TankCustomsData? definition)
    {
        if (definition == null)
            return null;
        var item = profile.Inventory.OfType<TankCustomsData.Item>().FirstOrDefault(held => held.Data == definition);
        if (item == null)
        {
            item = definition.CreateItem();
            profile.Inventory.Add(item, false);
        }
        item.ExpireTime = rented.expiresAt;
        item.ExpireTimeNoVip = rented.expiresAtNoVip ?? rented.expiresAt;
        item.BoughtTime = rented.boughtTime ?? item.BoughtTime;
        return item;
    }

    private static UniqueId? OrNull(UniqueId id) => id == default ? null : id;
}
