using Duskroll.Data;
using Duskroll.Players;

namespace Duskroll.Shop;

public static class ShopAccess
{
    extension(App)
    {
        public static Store Store => Host.Current.Get<Store>();

        public static ServerAcknowledger ServerAcknowledger => App.Instance.Get<ServerAcknowledger>() ?? App.Instance.Object.Add(new ServerAcknowledger());

        /// Opens the store for a player who has just signed in.
        public static void OpenStore(LocalProfile profile)
        {
            OrderReporter.Follow(profile);
            App.Store.Initialize(profile, App.ServerAcknowledger);
        }

        public static UniquelyIdentifiedList<PackItemData> Packs => GameData.Current.Packs;

        public static UniquelyIdentifiedList<DiscountCouponData> IapDiscountCoupons => GameData.Current.DiscountCoupons;

        public static UniquelyIdentifiedList<HcRewardCouponData> HcRewardCoupons => GameData.Current.RewardCoupons;
    }
}
