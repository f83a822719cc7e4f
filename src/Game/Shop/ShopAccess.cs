using Duskroll.Data;

namespace Duskroll.Shop;

public static class ShopAccess
{
    extension(App)
    {
        public static Store Store => Host.Current.Get<Store>();

        public static UniquelyIdentifiedList<PackItemData> Packs => GameData.Current.Packs;

        public static UniquelyIdentifiedList<DiscountCouponData> IapDiscountCoupons => GameData.Current.DiscountCoupons;

        public static UniquelyIdentifiedList<HcRewardCouponData> HcRewardCoupons => GameData.Current.RewardCoupons;
    }
}
