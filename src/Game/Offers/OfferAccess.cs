using Duskroll.Data;
using Duskroll.Shop;

namespace Duskroll.Offers;

public static class OfferAccess
{
    extension(GameData data)
    {
        /// <summary>The store's timed offers: which of the lists holds is the server's choice.</summary>
        public List<OffersStatsController.OfferGroup> OfferGroups => data.All<OffersStatsController.OfferGroup>();
    }

    extension(App)
    {
        public static OffersStatsController OffersStats => Host.Current.Get<OffersStatsController>();

        public static ConditionPackController ConditionPackController => Host.Current.Get<ConditionPackController>();

        public static RemoteOffersManager RemoteOffersManager => Host.Current.Get<RemoteOffersManager>();

        /// <summary>Has the server's offers asked for whenever the menus are there or the line stands anew.</summary>
        public static void FollowRemoteOffers()
        {
            var data = GameData.Current;
            App.RemoteOffersManager.Initialize(
                App.Store.FindIapId, data.Tanks.Get, data.Decals.Get, data.Patterns.Get, data.Chests.Get,
                data.Balance.MaxEnergyPayingPlayer);
            App.MenusLoaded += static _ => RefreshRemoteOffers();
            App.ServerSyncDone += RefreshRemoteOffers;
        }

        public static void RefreshRemoteOffers()
        {
            Log.Info("Refreshing remote offers");
            App.RemoteOffersManager.RefreshOffers();
        }
    }
}
