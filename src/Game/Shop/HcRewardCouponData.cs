using Duskroll.Data;
using Duskroll.Players;

namespace Duskroll.Shop;

/// <summary>A coupon whose hard currency a VIP player collects once while it holds.</summary>
[RecordFolder("coupons/reward")]
public sealed class HcRewardCouponData
    : DataRecord, IUniquelyIdentified, IItemData<HcRewardCouponData, HcRewardCouponData.Item>, IOverridable
{
    private UniqueId _uniqueId;
    private Tunable<int> _hcReward;
    private Tunable<int> _expirationHours;

    public UniqueId UniqueId => _uniqueId;

    public int HcReward
    {
        get => _hcReward.Value;
        set => _hcReward.Value = value;
    }

    public int ExpirationHours
    {
        get => _expirationHours.Value;
        set => _expirationHours.Value = value;
    }

    public Item CreateItem() => new(this);

    public sealed class Item(HcRewardCouponData data) : IDataItem<HcRewardCouponData, Item>, Store.IExpirableCoupon, Store.IClaimable
    {
        public HcRewardCouponData Data { get; } = data;

        /// <summary>The minimum date until the coupon's turn comes.</summary>
        public DateTime ExpireTime { get; set; }

        public TimeSpan Duration => TimeSpan.FromHours(Data.ExpirationHours);

        public LocalProfile.CurrencyChange Reward => new(0, Data.HcReward);

        public IEnumerable<Store.IClaimable> Claimables => [this];
    }
}
