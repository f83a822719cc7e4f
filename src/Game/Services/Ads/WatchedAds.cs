using Duskroll.Players;
using Duskroll.Server;

namespace Duskroll.Services.Ads;

/// <summary>Tells the server of each watched video.</summary>
public static class WatchedAds
{
    extension(App)
    {
        /// <summary>Those of which it could not be told. They are paid and told again after the next connection.</summary>
        public static List<PlacementData> OfflineWatchedAds => Host.Current.Get<List<PlacementData>>();

        public static void OnWatchedAds(PlacementData placement) => App.GetMetagameHandlerClient()
            .WatchedAd(placement, App.ServerTime).OnFinished((Task told) =>
        {
            if (!told.Valid)
                App.OfflineWatchedAds.Add(placement);
        });
    }
}
