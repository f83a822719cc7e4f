using System.Globalization;
using Duskroll.Data;
using Duskroll.Shop;

namespace Duskroll.Career;

public sealed partial class VipLevelData
{
    /// <summary>The value of the coupon in the level's pack, as text. With several coupons, the discount wins.</summary>
    public string GetCouponBenefit(out CouponReward kind)
    {
        kind = CouponReward.None;
        var contents = GameData.Current.Packs.Get(PackReward)?.ClaimablesFactories ?? [];
        if (contents.OfType<PackCouponFactoryData>().FirstOrDefault()?.PackCouponData is { } discount)
        {
            kind = CouponReward.IapDiscount;
            return discount.Discount;
        }
        if (contents.OfType<HcRewardCouponFactoryData>().FirstOrDefault()?.HcRewardCouponData is { } reward)
        {
            kind = CouponReward.HardCurrencyReward;
            return reward.HcReward.ToString(CultureInfo.CurrentCulture);
        }
        return "";
    }
}
