using System.Globalization;
using Duskroll.Data;
using Duskroll.Shop;

namespace Duskroll.Career;

public sealed partial class VipLevelData
{
    /// <summary>What the coupon in the level's pack is worth, as players read it. A discount comes before a reward.</summary>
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
