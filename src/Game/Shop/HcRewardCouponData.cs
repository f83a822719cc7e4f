/*
 * Defines a coupon with a gold reward and the item that stands for it in a player's queue. The
 * item takes reward and duration from the record at each access, but holds its own ExpireTime,
 * which ExpirableCouponQueue sets when it takes the coupon out.
 */
using Duskroll.Data;
using Duskroll.Players;

namespace Duskroll.Shop;

/// <summary>A coupon with gold that a VIP player can collect once while it is active.</summary>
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

        /// <summary><see cref="DateTime.MinValue"/> until the coupon becomes active.</summary>
        public DateTime ExpireTime { get; set; }

        public TimeSpan Duration => TimeSpan.FromHours(Data.ExpirationHours);

        /// <summary>
        /// Only the second amount is filled, from the record's current value; reading this creates
        /// a change but applies nothing.
        /// </summary>
        public LocalProfile.CurrencyChange Reward => new(0, Data.HcReward);

        public IEnumerable<Store.IClaimable> Claimables => [this];
    }
}
