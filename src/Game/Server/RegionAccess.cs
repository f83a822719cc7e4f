using System.Collections;
using Duskroll.Engine.Storage;

namespace Duskroll.Server;

/// <summary>Measures the regions and chooses the one whose rooms the player fights in.</summary>
public static class RegionAccess
{
    private const string SelectedKey = "kUserSelectedRegion";
    private const string SelectedTimesKey = "kUserSelectedRegionTimes";
    private const string Home = "europe";

    /// <summary>Another region must have a ping below this part of the home region's to be chosen.</summary>
    private const double MaxPartOfHomePing = 0.75;

    /// <summary>A region that the player has picked this often in a row is kept across connections.</summary>
    private const int TimesToStay = 2;

    private const int Echoes = 5;

    extension(App)
    {
        /// <summary>The region for matchmaking; null before the first measurement.</summary>
        public static RegionPing? ServerRegion
        {
            get => Regions.Chosen;
            set
            {
                Regions.Chosen = value;
                App.GetMetagameHandlerClient().RoomRegion = value?.Region ?? "";
                Regions.Updated.Raise();
            }
        }

        /// <summary>Regions that answered, the lowest ping first.</summary>
        public static List<RegionPing> AvailableRegions => Regions.Available;

        public static bool CanShowRegionSelector => Regions.CanChoose;

        public static Action? ServerRegionUpdated { get => Regions.Updated; set => Regions.Updated = value; }

        /// <summary>Sets the player's own choice for this connection, and permanently when he picks the same region twice.</summary>
        public static void SelectServerRegion(RegionPing region)
        {
            App.ServerRegion = region;
            var preferences = Host.Current.Get<Preferences>();
            var times = preferences.GetText(SelectedKey) == region.Region ? preferences.GetInt(SelectedTimesKey) : 0;
            preferences.Set(SelectedKey, region.Region);
            preferences.Set(SelectedTimesKey, times + 1);
        }

        /// <summary>Pings all regions and chooses one.</summary>
        public static IEnumerator CalculateBestServerLocation()
        {
            var answer = App.GetRoomServerIps();
            yield return answer;
            if (!answer.Valid)
            {
                Log.Warning("The server returned no regions");
                yield break;
            }
            var all = answer.Result!.Select(region => new RegionPing(region.Key, region.Value, Echoes)).ToList();
            yield return Wait.Until(() => all.TrueForAll(region => region.IsDone));
            var near = all.Where(region => region.Success).OrderBy(region => region.Time).ToList();
            if (near.Count == 0)
            {
                Log.Warning("No region answered a ping");
                yield break;
            }
            var best = near[0];
            var home = near.Find(region => region.Region == Home);
            Regions.CanChoose = best != home;
            if (home != null && best.Time >= MaxPartOfHomePing * home.Time)
                best = home;
            Regions.Available = near;
            var preferences = Host.Current.Get<Preferences>();
            if (preferences.GetInt(SelectedTimesKey) >= TimesToStay)
                best = near.Find(region => region.Region == preferences.GetText(SelectedKey)) ?? best;
            App.ServerRegion = best;
            Log.Info($"Chose the region {best.Region}, ping {best.Time:0} ms");
        }
    }

    private static ServerRegions Regions => Host.Current.Get<ServerRegions>();

    private sealed class ServerRegions
    {
        public RegionPing? Chosen { get; set; }

        public List<RegionPing> Available { get; set; } = [];

        public bool CanChoose { get; set; }

        public Action? Updated { get; set; }
    }
}
