/*
 * Decides when two items or claimables count as the same, for use in hashed collections.
 * ClaimableComparer leaves inventory items to the comparer it is given and compares upgrades
 * itself. In both classes Equals and GetHashCode have to change together, since equal objects must
 * have equal hashes.
 */
using Duskroll.Data;
using Duskroll.Garage;
using Duskroll.Shop;

namespace Duskroll.Players;

public sealed partial class LocalProfile
{
    /// <summary>Compares tanks, decals, patterns, cards, ammo and tokens by their definition, so that equal items share an inventory
    /// entry.</summary>
    public sealed class InventoryItemComparer : Inventory.IItemComparer
    {
        /// <summary>
        /// Two tank objects with the same Data are equal, whatever their own state. Without a
        /// definition, as for null, the objects themselves are compared.
        /// </summary>
        public bool Equals(Inventory.IItem? x, Inventory.IItem? y) =>
            DefinitionOf(x) is { } definition ? definition == DefinitionOf(y) : object.Equals(x, y);

        public int GetHashCode(Inventory.IItem obj) => (DefinitionOf(obj) ?? obj).GetHashCode();

        /// <summary>
        /// A kind of item that is missing here is compared by its own Equals, so separate objects
        /// may not share an entry.
        /// </summary>
        private static object? DefinitionOf(Inventory.IItem? item) => item switch
        {
            TankData.Item tank => tank.Data,
            TankCustomsData.Item customs => customs.Data,
            PowerUpCardData.Item card => card.Data,
            AmmoData.Item ammo => ammo.Data,
            TokenData.Item token => token.Data,
            _ => null,
        };
    }

    /// <summary>Compares claimables by the reward they stand for.</summary>
    public sealed class ClaimableComparer(Inventory.IItemComparer inventoryComparer) : IEqualityComparer<Store.IClaimable>
    {
        public Inventory.IItemComparer InventoryComparer { get; } = inventoryComparer;

        public bool Equals(Store.IClaimable? x, Store.IClaimable? y) => (x, y) switch
        {
            (Inventory.IItem a, Inventory.IItem b) => InventoryComparer.Equals(a, b),
            (TankData.Item.BuyablePartUpgrade a, TankData.Item.BuyablePartUpgrade b) =>
                a.Tank.Data == b.Tank.Data && a.PartUpgrade.UniqueId == b.PartUpgrade.UniqueId,
            (TankData.Item.BuyableTechTreeUpgrade a, TankData.Item.BuyableTechTreeUpgrade b) => a.Tank.Data == b.Tank.Data
                && a.Node == b.Node,
            _ => false,
        };

        /// <summary>
        /// The tank is left out of an upgrade's hash: the same upgrade on two tanks gives one hash,
        /// and Equals tells them apart.
        /// </summary>
        public int GetHashCode(Store.IClaimable obj) => obj switch
        {
            Inventory.IItem item => InventoryComparer.GetHashCode(item),
            TankData.Item.BuyablePartUpgrade upgrade => upgrade.PartUpgrade.UniqueId.GetHashCode(),
            TankData.Item.BuyableTechTreeUpgrade upgrade => upgrade.Node.UniqueId.GetHashCode(),
            _ => obj.GetHashCode(),
        };
    }
}
