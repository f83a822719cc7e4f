/*
 * Presents a node of the tech tree as something the store can sell and the player can claim.
 * Price, id and level come from the node, while the tank's TechTreeState decides whether the node
 * can be upgraded and performs the upgrade.
 */
using Duskroll.Shop;

namespace Duskroll.Data;

public sealed partial class TankData
{
    public sealed partial class Item
    {
        /// <summary>A node of a tank's tech tree, as an item of the store.</summary>
        public sealed class BuyableTechTreeUpgrade(Item tank, TechTree.Node node) :
            Store.IBuyable, IUniquelyIdentified, INamed, Store.IClaimable
        {
            public Item Tank { get; set; } = tank;

            public TechTree.Node Node { get; set; } = node;

            public int Level => Node.Depth;

            public IEnumerable<Store.IClaimable> Claimables => [this];

            public Store.BuyableInfo BaseStoreInfo => Node.BaseStoreInfo;

            public Store.BuyableInfo VipStoreInfo => Node.BaseStoreInfo;

            public Store.BuyableInfo StoreInfo => App.Store.GetBuyableInfo(this);

            /// <summary>
            /// The node's own id, unlike BuyablePartUpgrade, which reports the id of its tank.
            /// </summary>
            public UniqueId UniqueId => Node.UniqueId;

            public string Name => Tank.Name + Node.Name;

            public bool CanUpgrade => Tank.TechTreeState.CanUpgrade(Node);

            /// <summary>
            /// Doesn't check CanUpgrade here but passes on the result of the state.
            /// </summary>
            public bool Upgrade() => Tank.TechTreeState.Upgrade(Node);

            public override string ToString() => $"{nameof(BuyableTechTreeUpgrade)} [Tank={Tank}, Node={Node.Name}]";
        }
    }
}
