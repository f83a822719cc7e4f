using Duskroll.Data;

namespace Duskroll.Events;

public static class EventAccess
{
    extension(App)
    {
        public static RankDataCollection Ranks => GameData.Current.Ranks;

        public static PlayerLevelDataCollection PlayerLevels => GameData.Current.PlayerLevels;

        public static LeagueDataCollection Leagues => GameData.Current.Leagues;

        public static VipLevelDataCollection GetVipLevels => GameData.Current.VipLevels;

        /// The timed activities of the server's configuration.
        public static Activity ActivityData => Host.Current.Get<Activity>();

        public static IMissionsManager? MissionsManager => Host.Current.Find<IMissionsManager>();
    }
}
