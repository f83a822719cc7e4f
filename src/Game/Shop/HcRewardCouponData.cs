using Duskroll.Data;
using Duskroll.Players;

namespace Duskroll.Shop;

/// A coupon whose hard currency a VIP player collects once while it holds.
[RecordFolder("coupons/reward")]
public sealed class HcRewardCouponData : DataRecord, IUniquelyIdentified, IItemData<HcRewardCouponData, HcRewardCouponData.Item>, IOverridable
{
    private UniqueId _uniqueId;
    private int _hcReward;
    private int _expirationHours;
    [NonSerialized]
    private Overrides _overrides;

    public UniqueId UniqueId => _uniqueId;

    public int HcReward
    {
        get => _overrides.HcReward ?? _hcReward;
        set => _overrides.HcReward = value;
    }

    public int ExpirationHours
    {
        get => _overrides.ExpirationHours ?? _expirationHours;
        set => _overrides.ExpirationHours = value;
    }

    public Item CreateItem() => new(this);

    public struct Overrides
    {
        public int? ExpirationHours;
        public int? HcReward;
    }

    public sealed class Item(HcRewardCouponData data) : IDataItem<HcRewardCouponData, Item>, Store.IExpirableCoupon, Store.IClaimable
    {
        public HcRewardCouponData Data { get; } = data;

        /// The minimum date until the coupon's turn comes.
        public DateTime ExpireTime { get; set; }

        public TimeSpan Duration => TimeSpan.FromHours(Data.ExpirationHours);

        public LocalProfile.CurrencyChange Reward => new(0, Data.HcReward);

        public IEnumerable<Store.IClaimable> Claimables => [this];
    }
}
