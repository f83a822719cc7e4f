using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Shop;

namespace Duskroll.Offers;

/// <summary>Checks whether a player can use a pack's contents and doesn't own them yet.</summary>
public static class PackUse
{
    /// <summary>A pack with a tank is bought for it, whatever else the player has.</summary>
    public static bool IsFor(PackItemData pack, LocalProfile profile) =>
        pack.ClaimablesFactories.Find(static content => content is TankFactoryData) is { } tank
            ? IsFor(tank, profile)
            : pack.ClaimablesFactories.TrueForAll(content => IsFor(content, profile));

    private static bool IsFor(ClaimableFactoryData content, LocalProfile profile) => content switch
    {
        TankFactoryData { Info.TankData: { } tank } => !profile.HasTank(tank),
        TankCustomsFactoryData { TankCustomsData: { } custom } => profile.UnlockedCustoms && !Has(custom, profile),
        PowerUpCardFactoryData { PowerUpCardData: { } card } => profile.UnlockedPowerUps && card.Tier <= profile.MaxTankTier,
        AmmoFactoryData => profile.UnlockedAmmo,
        VipFactoryData => !profile.HasVip,
        UnlimitedEnergyFactoryData => !profile.HasFreeEnergy,
        // Military tokens buy a special kind of tank.
        MilitaryTokenFactoryData => GameData.Current.Tanks.Any(tank => tank.RequiresMilitaryToken && !profile.HasTank(tank)),
        _ => true,
    };

    /// <summary>True when the pattern or decal is equipped or in the inventory.</summary>
    public static bool Has(TankCustomsData custom, LocalProfile profile) =>
        profile.Inventory.OfType<TankCustomsData.Item>().Any(worn => worn.Data == custom)
            || profile.ConsumableInventory.Any(kept => kept.itemId == custom.UniqueId);
}
