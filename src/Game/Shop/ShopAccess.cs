using Duskroll.Data;
using Duskroll.Engine.Platform;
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
            App.Store.Initialize(
                profile,
                new()
                {
                    ["userId"] = profile.Id.ToString(),
                    ["player_id"] = profile.Id.ToString(),
                    ["protocolVersion"] = BuildInfo.AppVersion,
                    ["countryCode"] = Region.Id,
                    ["locale"] = Region.Locale,
                    ["platform"] = Device.Platform,
                    ["buildNumber"] = BuildInfo.BuildNumber is { Length: > 0 } build ? build : "0",
                },
                App.ServerAcknowledger);
        }

        public static UniquelyIdentifiedList<PackItemData> Packs => GameData.Current.Packs;

        public static UniquelyIdentifiedList<DiscountCouponData> IapDiscountCoupons => GameData.Current.DiscountCoupons;

        public static UniquelyIdentifiedList<HcRewardCouponData> HcRewardCoupons => GameData.Current.RewardCoupons;
    }
}
