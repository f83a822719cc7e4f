/*
 * Joins one player's rental of a pattern or decal to the shared record behind it. Only the three
 * times, ExpireTime, ExpireTimeNoVip and BoughtTime, belong to the item; name, price, duration,
 * pictures and bonus are read from Data on request, so a change to the record shows in items that
 * already exist. TankDecalData and TankPatternData derive their own item classes from this one.
 */
using System.Globalization;
using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Shop;

namespace Duskroll.Garage;

public abstract partial class TankCustomsData
{
    /// <summary>A pattern or decal that is rented or offered.</summary>
    public abstract class Item(TankCustomsData data) :
        IDataItem<TankCustomsData, Item>, Inventory.IItem, RankData.IUnlockable, Store.IBuyable, IUniquelyIdentified, Store.IClaimable,
        INamed, ITitled, LocalProfile.IExpirable
    {
        public TankCustomsData Data { get; } = data;

        public int Limit => 2;

        public RankData? UnlockedRank => Data.UnlockedRank;

        /// <summary>
        /// The item is its own single claimable, which is what TankCustomsFactoryData hands on.
        /// </summary>
        public IEnumerable<Store.IClaimable> Claimables => [this];

        public Store.BuyableInfo BaseStoreInfo => Data.BaseStoreInfo;

        /// <summary>
        /// Takes the base offer too, so the two do not differ here.
        /// </summary>
        public Store.BuyableInfo VipStoreInfo => Data.BaseStoreInfo;

        /// <summary>
        /// Asks the store rather than the record, so this can differ from BaseStoreInfo.
        /// </summary>
        public Store.BuyableInfo StoreInfo => App.Store.GetBuyableInfo(this);

        public UniqueId UniqueId => Data.UniqueId;

        public string Name => Data.Name;

        public string Title => Data.Title;

        /// <summary>End of the rental, including the VIP bonus.</summary>
        public DateTime ExpireTime { get; set; }

        public DateTime ExpireTimeNoVip { get; set; }

        public DateTime BoughtTime { get; set; }

        public TimeSpan Duration => Data.Duration;

        public Picture? Texture => Data.Texture;

        public Picture? Thumb => Data.Thumbnail;

        public TankData.AttributesChange AttributesChange => Data.AttributesChange;

        [Unused]
        public bool IsLimitedTimeOffer => Data.IsLimitedTimeOffer;

        [Unused]
        public bool IsValid => Data.IsValid;

        [Unused]
        public TimeSpan RemainingTime => Data.RemainingTime;

        [Unused]
        public bool Bought => Data.Bought;

        /// <summary>
        /// The invariant culture keeps the date's format the same whatever the player's language.
        /// </summary>
        public override string ToString() =>
            string.Create(CultureInfo.InvariantCulture, $"{Name} ({GetType().Name}) [ExpireTime={ExpireTime}]");
    }
}
