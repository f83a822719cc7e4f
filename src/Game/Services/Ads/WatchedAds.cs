using Duskroll.Players;
using Duskroll.Server;

namespace Duskroll.Services.Ads;

/// Tells the server of each watched video.
public static class WatchedAds
{
    extension(App)
    {
        /// Those of which it could not be told. They are paid and told again after the next connection.
        public static List<PlacementData> OfflineWatchedAds => Host.Current.Get<List<PlacementData>>();

        public static void OnWatchedAds(PlacementData placement) => App.GetMetagameHandlerClient().WatchedAd(placement, App.ServerTime).OnFinished((Task told) =>
        {
            if (!told.Valid)
                App.OfflineWatchedAds.Add(placement);
        });
    }
}
