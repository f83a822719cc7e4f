using Duskroll.Players;
using Duskroll.Server;

namespace Duskroll.Services.Ads;

/// <summary>Reports watched videos to the server.</summary>
public static class WatchedAds
{
    extension(App)
    {
        /// <summary>Watched videos that the server hasn't accepted. They are sent again after reconnecting.</summary>
        public static List<PlacementData> OfflineWatchedAds => Host.Current.Get<List<PlacementData>>();

        public static void OnWatchedAds(PlacementData placement) => App.GetMetagameHandlerClient()
            .WatchedAd(placement, App.ServerTime).OnFinished((Task told) =>
        {
            if (!told.Valid)
                App.OfflineWatchedAds.Add(placement);
        });

        /// <summary>Shows a video that the caller reports to the server, with the request for its reward.</summary>
        public static AdsManager.ShowVideoTask ShowUnreportedVideo(PlacementData placement, bool isCustom)
        {
            AdsManager.WatchedAd -= App.OnWatchedAds;
            // Restored even when the scene is unloaded meanwhile.
            return AdsManager.ShowVideo(placement, isCustom)
                .OnFinished((AdsManager.ShowVideoTask _) => AdsManager.WatchedAd += App.OnWatchedAds);
        }
    }
}
