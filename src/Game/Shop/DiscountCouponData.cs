using Duskroll.Data;

namespace Duskroll.Shop;

/// A coupon that makes some packs cheaper while it holds.
public abstract class DiscountCouponData : DataRecord, IUniquelyIdentified, IItemData<DiscountCouponData, DiscountCouponData.Item>, ITitled, IOverridable
{
    private UniqueId _uniqueId;
    private LocalizationKey? _title;
    private int _expirationHours;
    [NonSerialized]
    private Overrides _overrides;

    public UniqueId UniqueId => _uniqueId;

    public string Title => TextOf(_title);

    public int ExpirationHours
    {
        get => _overrides.ExpirationHours ?? _expirationHours;
        set => _overrides.ExpirationHours = value;
    }

    /// Tells what the coupon saves.
    public abstract string Discount { get; }

    public abstract Item CreateItem();

    public struct Overrides
    {
        public int? ExpirationHours;
    }

    public abstract class Item(DiscountCouponData data) :
        IDataItem<DiscountCouponData, Item>, Store.ICouponizer, Store.IExpirableCoupon, Store.IClaimable
    {
        public DiscountCouponData Data { get; } = data;

        /// The minimum date until the coupon's turn comes.
        public DateTime ExpireTime { get; set; }

        public TimeSpan Duration => TimeSpan.FromHours(Data.ExpirationHours);

        public IEnumerable<Store.IClaimable> Claimables => [this];

        public abstract bool Couponfy(Store.IBuyable original, out Store.IBuyable? discounted);
    }
}
