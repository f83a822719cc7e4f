/*
 * Presents one step of a part's upgrades as something the store can sell and the player can claim.
 * The object keeps only the tank, the part's name and the level, and looks up the part, price and
 * permission from them on each access. Upgrade and UpgradeByPack differ only in the check they
 * make before the level is written to the tank.
 */
using System.Globalization;
using Duskroll.Shop;

namespace Duskroll.Data;

public sealed partial class TankData
{
    public sealed partial class Item
    {
        /// <summary>An upgrade of a part to a level, as an item of the store. Its id is the tank's.</summary>
        public sealed class BuyablePartUpgrade(Item tank, PartName partName, int level) :
            Store.IBuyable, IUniquelyIdentified, INamed, Store.IClaimable
        {
            public Item Tank { get; set; } = tank;

            public PartName PartName { get; set; } = partName;

            public int Level { get; set; } = level;

            public PartCollection.Part Part => Tank.Parts[PartName];

            /// <summary>
            /// Looked up on each access, so changing Tank, PartName or Level also changes the price
            /// and the attributes.
            /// </summary>
            public PartCollection.Part.Upgrade PartUpgrade => Part[Level];

            [Unused]
            public AttributesChange AttributesChange => PartUpgrade.AttributesChange;

            [Unused]
            public Attributes UpgradedAttributes => Tank.CurrentAttributes * AttributesChange;

            public IEnumerable<Store.IClaimable> Claimables => [this];

            public Store.BuyableInfo BaseStoreInfo => PartUpgrade.BaseStoreInfo;

            /// <summary>
            /// The same as the base price, so VIP status brings no separate price here.
            /// </summary>
            public Store.BuyableInfo VipStoreInfo => PartUpgrade.BaseStoreInfo;

            public Store.BuyableInfo StoreInfo => App.Store.GetBuyableInfo(this);

            public UniqueId UniqueId => Tank.UniqueId;

            /// <summary>
            /// Ends with the level in at least two digits: level 3 gives 03 and level 12 gives 12.
            /// </summary>
            public string Name => string.Create(CultureInfo.InvariantCulture, $"{Tank.Name}{PartName}{Level:d2}");

            public bool CanUpgrade => Tank.PartsUpgrades.CanUpgrade(PartName, Level);

            public bool CanUpgradeByPack => Tank.PartsUpgrades.CanUpgradeByPack(PartName, Level);

            public bool Upgrade() => Upgrade(CanUpgrade);

            public bool UpgradeByPack() => Upgrade(CanUpgradeByPack);

            public override string ToString() => $"{nameof(BuyablePartUpgrade)} [Tank={Tank}, PartName={PartName}, Level={Level}]";

            /// <summary>
            /// Writes the level only if allowed, and returns whether it did. On false the tank is
            /// unchanged.
            /// </summary>
            private bool Upgrade(bool allowed)
            {
                if (allowed)
                    Tank.PartsUpgrades[PartName] = Level;
                return allowed;
            }
        }
    }
}
