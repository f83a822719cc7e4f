using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Shop;

namespace Duskroll.Offers;

/// <summary>Whether a player can use what is in a pack, and doesn't own it yet.</summary>
public static class PackUse
{
    public static bool IsFor(PackItemData pack, LocalProfile profile) =>
        pack.ClaimablesFactories.TrueForAll(content => IsFor(content, profile));

    private static bool IsFor(ClaimableFactoryData content, LocalProfile profile) => content switch
    {
        TankFactoryData { Info.TankData: { } tank } => !profile.HasTank(tank),
        TankCustomsFactoryData { TankCustomsData: { } custom } => profile.UnlockedCustoms && !Has(custom, profile),
        PowerUpCardFactoryData { PowerUpCardData: { } card } => profile.UnlockedPowerUps && card.Tier <= profile.MaxTankTier,
        AmmoFactoryData => profile.UnlockedAmmo,
        VipFactoryData => !profile.HasVip,
        UnlimitedEnergyFactoryData => !profile.HasFreeEnergy,
        // They buy one kind of tank.
        MilitaryTokenFactoryData => GameData.Current.Tanks.Any(tank => tank.RequiresMilitaryToken && !profile.HasTank(tank)),
        _ => true,
    };

    /// <summary>Wears it, or keeps it for later.</summary>
    public static bool Has(TankCustomsData custom, LocalProfile profile) =>
        profile.Inventory.OfType<TankCustomsData.Item>().Any(worn => worn.Data == custom)
            || profile.ConsumableInventory.Any(kept => kept.itemId == custom.UniqueId);
}
