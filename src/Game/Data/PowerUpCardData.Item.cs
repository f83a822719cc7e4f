/*
 * Wraps a card's definition as an item for inventory, rank unlocks and store. Texts, rank and
 * identity are forwarded to Data, while prices are requested from the shop managers on each
 * access.
 */
using Duskroll.Career;
using Duskroll.Crates;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Shop;

namespace Duskroll.Data;

public partial class PowerUpCardData
{
    /// <summary>A card that a player owns or can buy.</summary>
    public sealed class Item(PowerUpCardData data) :
        IDataItem<PowerUpCardData, Item>, Inventory.IItem, RankData.IUnlockable, ITitled, INamed, Store.IClaimable, Store.IBuyable,
        IUniquelyIdentified
    {
        public PowerUpCardData Data { get; } = data;

        /// <summary>
        /// In effect, no limit on the number owned.
        /// </summary>
        public int Limit => int.MaxValue;

        public RankData? UnlockedRank => Data.UnlockedRank;

        public string Title => Data.Title;

        public string Name => Data.Name;

        [Unused]
        public bool Disabled => Data.Disabled;

        /// <summary>
        /// Buying the card grants the card itself.
        /// </summary>
        public IEnumerable<Store.IClaimable> Claimables => [this];

        public Store.BuyableInfo BaseStoreInfo => new(App.PowerupShopManager.GetPrice(this), null, null, null, TimeSpan.Zero);

        /// <summary>
        /// VIP players get no special price here.
        /// </summary>
        public Store.BuyableInfo VipStoreInfo => BaseStoreInfo;

        public Store.BuyableInfo StoreInfo => App.Store.GetBuyableInfo(this);

        public UniqueId UniqueId => Data.UniqueId;
    }
}
