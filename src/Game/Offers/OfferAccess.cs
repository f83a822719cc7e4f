/*
 * Gives GameData and App shortcuts to the offer services, which are looked up in Host.Current at
 * each access, so nothing is cached here. SubscribeToRemoteOffers hands the manager its lookups
 * and hooks RefreshRemoteOffers to two App events.
 */
using Duskroll.Data;
using Duskroll.Shop;

namespace Duskroll.Offers;

public static class OfferAccess
{
    extension(GameData data)
    {
        /// <summary>The store's limited offers. The server decides which group a player gets.</summary>
        public List<OffersStatsController.OfferGroup> OfferGroups => data.All<OffersStatsController.OfferGroup>();
    }

    extension(App)
    {
        public static OffersStatsController OffersStats => Host.Current.Get<OffersStatsController>();

        public static ConditionPackController ConditionPackController => Host.Current.Get<ConditionPackController>();

        public static RemoteOffersManager RemoteOffersManager => Host.Current.Get<RemoteOffersManager>();

        /// <summary>Refreshes the server's offers whenever the menus load or the connection is restored.</summary>
        public static void SubscribeToRemoteOffers()
        {
            var data = GameData.Current;
            // Has to come before the first offers are put in, as the manager builds each offer
            // with these lookups. They stay bound to the game data that is current now.
            App.RemoteOffersManager.Initialize(
                App.Store.FindIapId, data.Tanks.Get, data.Decals.Get, data.Patterns.Get, data.Chests.Get,
                data.Balance.MaxEnergyPayingPlayer);
            // Each call adds both handlers again, so subscribe once.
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
