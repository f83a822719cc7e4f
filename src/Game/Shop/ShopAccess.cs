/*
 * Adds static members to App so that the rest of the game reaches the store, its acknowledger and
 * the lists of packs and coupons from one place. OpenStore attaches the per-player subscriptions
 * and then initializes the store. RestorePurchases asks the server first and lets the store update
 * its items only after a valid reply.
 */
using Duskroll.Data;
using Duskroll.Engine.Platform;
using Duskroll.Players;
using Duskroll.Server;

namespace Duskroll.Shop;

public static class ShopAccess
{
    extension(App)
    {
        public static Store Store => Host.Current.Get<Store>();

        // Added to the app's object on first use, since it needs a component's routines to wait
        // for the server.
        public static ServerAcknowledger ServerAcknowledger =>
            App.Instance.Get<ServerAcknowledger>() ?? App.Instance.Object.Add(new ServerAcknowledger());

        /// <summary>Initializes the store for a newly signed-in player.</summary>
        public static void OpenStore(LocalProfile profile)
        {
            OrderReporter.Subscribe(profile);
            VipGift.Subscribe(profile);
            // This method runs for each sign-in, so an existing manager is kept instead of adding
            // a second one.
            if (App.Instance.Get<SubscriptionManager>() == null)
                App.Instance.Object.Add(new SubscriptionManager());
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

        /// <summary>Restores purchases, including those from other devices.</summary>
        public static Task<bool> RestorePurchases()
        {
            var (clerk, words) = (Host.Current.Find<Store.IClerk>(), App.CommonLocalizedTexts.ProccessingKeys);
            clerk?.ShowProgress(words.Processing);
            var agreed = App.GetMetagameHandlerClient().WillRestorePurchases();
            agreed.OnFinished((Task reply) =>
            {
                // With payments available, the store's own handler ends the progress display when
                // the platform reports the items.
                if (reply.Valid)
                    App.Store.UpdateItems();
                // Nothing else would hide the indicator.
                if (!reply.Valid || !App.Store.CanMakePayments)
                    clerk?.ShowProgress(words.Processing, 1);
            });
            // This task ends with the server's reply, which can be before the platform has
            // reported any purchases.
            return agreed;
        }

        public static UniquelyIdentifiedList<PackItemData> Packs => GameData.Current.Packs;

        public static UniquelyIdentifiedList<DiscountCouponData> IapDiscountCoupons => GameData.Current.DiscountCoupons;

        public static UniquelyIdentifiedList<HcRewardCouponData> HcRewardCoupons => GameData.Current.RewardCoupons;
    }
}
