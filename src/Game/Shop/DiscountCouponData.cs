/*
 * Defines a coupon that lowers the price of packs, and the item that a player holds. The record
 * gives the lifetime in hours; the item offers it as Duration, from which ExpirableCouponQueue
 * works out ExpireTime. Derived classes supply the text, the item and the discount itself.
 */
using Duskroll.Data;

namespace Duskroll.Shop;

/// <summary>A coupon that makes some packs cheaper for a limited time.</summary>
public abstract class DiscountCouponData
    : DataRecord, IUniquelyIdentified, IItemData<DiscountCouponData, DiscountCouponData.Item>, ITitled, IOverridable
{
    private UniqueId _uniqueId;
    private LocalizationKey? _title;
    private Tunable<int> _expirationHours;

    public UniqueId UniqueId => _uniqueId;

    public virtual string Title => TextOf(_title);

    public int ExpirationHours
    {
        get => _expirationHours.Value;
        set => _expirationHours.Value = value;
    }

    /// <summary>Text that describes the saving.</summary>
    public abstract string Discount { get; }

    public abstract Item CreateItem();

    public abstract class Item(DiscountCouponData data) :
        IDataItem<DiscountCouponData, Item>, Store.ICouponizer, Store.IExpirableCoupon, Store.IClaimable
    {
        public DiscountCouponData Data { get; } = data;

        /// <summary><see cref="DateTime.MinValue"/> until the coupon becomes active.</summary>
        public DateTime ExpireTime { get; set; }

        /// <summary>
        /// The queue reads this once, on activation: 48 hours after Monday noon is Wednesday noon,
        /// and a later change of the hours doesn't move that.
        /// </summary>
        public TimeSpan Duration => TimeSpan.FromHours(Data.ExpirationHours);

        public IEnumerable<Store.IClaimable> Claimables => [this];

        public abstract bool Couponfy(Store.IBuyable original, out Store.IBuyable? discounted);
    }
}
