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

        public static UniquelyIdentifiedList<MissionData> Missions => GameData.Current.Missions;

        public static UniquelyIdentifiedList<ClanMissionData> ClanMissions => GameData.Current.ClanMissions;

        public static UniquelyIdentifiedList<TournamentRewardData> TournamentRewards => GameData.Current.TournamentRewards;

        /// <summary>The timed activities of the server's configuration.</summary>
        public static Activity ActivityData => Host.Current.Get<Activity>();

        public static IMissionsManager? MissionsManager => Host.Current.Find<IMissionsManager>();

        public static Action<DebugUIType>? DebugUIEvt { get => Wishes.Told; set => Wishes.Told = value; }

        /// <summary>For developers: whoever shows it, does.</summary>
        public static void ShowPopupPlease(DebugUIType type) => Wishes.Told.Raise(type);
    }

    private static DeveloperWishes Wishes => Host.Current.Get<DeveloperWishes>();

    private sealed class DeveloperWishes
    {
        public Action<DebugUIType>? Told { get; set; }
    }
}
